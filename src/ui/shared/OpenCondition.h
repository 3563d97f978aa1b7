// From which stage on a content is open, as the player is told. The stage is a number from a table's row, or
// the name of a rule.
//
//   showOpenCondition(*row.locked, dungeon.OpenStageNo);
//   if (!stageAdmits("CONTENTS_LIMIT_FOR_RAID_2")) return;
#pragma once

#include <string>
#include <string_view>

#include "base/Types.h"

class LockCover;

bool isStageReached(int32 stage);
// "Opens in Silver, rank 20"; empty beyond the last league. Another wording takes league and rank likewise.
std::string openConditionText(int32 stage, std::string_view wording = "TEXT_SPECIAL_OPEN_CONDITION");
// "Silver rank 12"
std::string leagueRankText(int32 stage);

// Covers a panel or a row as long as the best stage is below that one, and says what opens it.
void showOpenCondition(LockCover& cover, int32 stage);
void showOpenCondition(LockCover& cover, std::string_view stageRule);

void toastOpenCondition(int32 stage);
void toastOpenCondition(std::string_view stageRule);
// For a tap: false below the stage, and the player is told what opens it.
bool stageAdmits(int32 stage);
bool stageAdmits(std::string_view stageRule);
