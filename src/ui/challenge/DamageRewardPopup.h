// The rewards for damage, with a table for each devil, each raid and the world boss. The tier of the player's
// best damage is marked.
#pragma once

#include "base/Types.h"

void showDevilRewards(int32 devil);
void showRaidRewards(int32 raidId);
void showWorldBossRewards();
