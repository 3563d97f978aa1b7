// What a fight pays by its damage: one table for each devil, each raid and the world boss. The tier that the
// player's best has reached is marked.
#pragma once

#include "base/Types.h"

void showDevilRewards(int32 devil);
void showRaidRewards(int32 raidId);
void showWorldBossRewards();
