// Rewards that change nothing: they are neither given nor announced.
//
//   if (isSuperfluous(prize.Reward)) return player().UpdateMoney(0, prize.AlternativeReward);
#pragma once

#include "records/RewardData.h"

// Whether the player already owns the costume, frame or pet, or has enhanced all equipment or skills of that
// kind to the maximum.
bool isSuperfluous(const RewardData& reward);
