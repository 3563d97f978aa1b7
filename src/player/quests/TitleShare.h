// How far the player has come with his titles, for the screens that show them.
#pragma once

#include <vector>

#include "tables/CostumeTables.h"

// All titles that raise one ability in one way. What is reached counts as earned, unlocked or not.
struct TitleShare {
  std::vector<const CharacterTitleData*> titles;
  int64 earned = 0, total = 0;
};
TitleShare titleShare(AbilityFormulaType formula, AbilityType ability);

AbilityInfo bonusOf(const CharacterTitleData& title);
// The count that is to reach the title's goal; -1 where no count is kept.
double titleProgress(int32 achievementId);
