// The rewards for places in the rankings of a raid, and the claim for the player's own place.
#pragma once

#include "base/Types.h"

constexpr int32 raidOfRewards = 1;  // the raid whose tables are shown: both raids have the same rewards

void showRaidRankingReward(int32 raidId);
