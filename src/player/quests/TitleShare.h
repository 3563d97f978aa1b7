// The player's progress with titles, for the screens that show it.
#pragma once

#include <vector>

#include "tables/CostumeTables.h"

// All titles that raise the same ability with the same formula. `total` is the sum of their bonuses. `earned`
// is the sum for titles whose target was reached, even if the player hasn't activated them yet.
struct TitleShare {
  std::vector<const CharacterTitleData*> titles;
  int64 earned = 0, total = 0;
};
TitleShare titleShare(AbilityFormulaType formula, AbilityType ability);

AbilityInfo bonusOf(const CharacterTitleData& title);
// Returns the value that the title compares with its target. Returns -1 for titles that compare stats of the
// hero, and for those of dungeons, the tower and duels.
double titleProgress(int32 achievementId);
