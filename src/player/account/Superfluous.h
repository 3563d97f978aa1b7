// Rewards that change nothing: they are neither given nor announced.
//
//   if (isSuperfluous(prize.Reward)) return player().UpdateMoney(0, prize.AlternativeReward);
#pragma once

#include "records/RewardData.h"

// Whether the player owns the costume, frame or pet, or has all equipment or skills of that kind at the last
// step.
bool isSuperfluous(const RewardData& reward);
