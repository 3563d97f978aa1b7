// Rewards that change nothing: they are neither given nor announced.
//
//   if (isSuperfluous(prize.Reward)) return player().UpdateMoney(0, prize.AlternativeReward);
#pragma once

#include "records/RewardData.h"

// Whether the player already owns the costume, frame or pet, or has all skills, or all equipment of this
// type, at their maximum.
bool isSuperfluous(const RewardData& reward);
