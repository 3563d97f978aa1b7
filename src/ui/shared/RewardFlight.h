// Lets a claimed reward burst out of its place and fly to the main screen: gold and diamonds to their
// amounts, everything else to the hero's picture.
#pragma once

#include "engine/Geometry.h"
#include "records/RewardData.h"

// `from` is a canvas point. The reward is visible above all windows, even if its own window closes.
void showRewardFlight(const RewardData& reward, Vec2 from);
