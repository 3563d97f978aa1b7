// The stage that unlocks something, and its text. The stage is either a number from a table's row or the name
// of a rule.
//
//   showOpenCondition(*row.locked, dungeon.OpenStageNo);
//   if (!stageAdmitsOrToast("CONTENTS_LIMIT_FOR_RAID_2")) return;
#pragma once

#include <string>
#include <string_view>

#include "base/Types.h"

class LockCover;

bool isStageReached(int32 stage);
// Returns "Unlocks at: Silver rank 20", for example, or an empty text beyond the last league.
// `wording` is the alias of a text with placeholders for the league and the rank.
std::string openConditionText(int32 stage, std::string_view wording = "TEXT_SPECIAL_OPEN_CONDITION");
// Returns "Silver rank 12", for example.
std::string leagueRankText(int32 stage);

// Covers a panel or a row until the player has reached the stage, and says what unlocks it.
void showOpenCondition(LockCover& cover, int32 stage);
void showOpenCondition(LockCover& cover, std::string_view stageRule);

void toastOpenCondition(int32 stage);
void toastOpenCondition(std::string_view stageRule);
// Returns whether the player has reached the stage. If not, a toast says what is missing.
bool stageAdmitsOrToast(int32 stage);
bool stageAdmitsOrToast(std::string_view stageRule);
