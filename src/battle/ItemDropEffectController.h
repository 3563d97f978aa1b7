// A reward that jumps out of a dead enemy, lies on the ground for a moment and disappears.
#pragma once

#include "engine/Node.h"
#include "records/RewardData.h"

class ItemDropEffectController : public Component {
 public:
  void Play(Vec2 from, Vec2 to, float jumpHeight, const RewardData& reward);
  void frame() override;

 private:
  Vec2 from_, to_;
  float height_ = 0, time_ = 0;
  double diamonds_ = 0;  // shown as a number when the reward lands
};
