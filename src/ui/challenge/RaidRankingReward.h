// What the places of a raid's rankings are paid, and the claim of the player's own.
#pragma once

#include "base/Types.h"

constexpr int32 raidOfRewards = 1;  // whose tables are shown: both raids pay their places alike

void showRaidRankingReward(int32 raidId);
