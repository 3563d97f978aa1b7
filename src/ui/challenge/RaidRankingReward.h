// What the places of a raid's rankings are paid, and the claim of the player's own.
#pragma once

#include "base/Types.h"

void showRaidRankingReward(int32 raidId);
