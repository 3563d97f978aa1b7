// What the player has claimed bursts out of the place where he took it, and flies to his purse.
#pragma once

#include "engine/Geometry.h"
#include "records/RewardData.h"

// From a point of the canvas. It is seen over all windows, also when the one that it comes from closes.
void showRewardFlight(const RewardData& reward, Vec2 from);
