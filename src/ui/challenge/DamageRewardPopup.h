// The rewards for damage to a devil, to a raid's dragon or to the world boss. The window marks the reward for
// the player's best damage.
#pragma once

#include "base/Types.h"

void showDevilRewards(int32 devil);
void showRaidRewards(int32 raidId);
void showWorldBossRewards();
