// A pass has two tracks of rewards for the same steps: a free one, and one for players who have bought its
// product.
#pragma once

#include "tables/ProductTables.h"

struct AchievementData;

struct PassTrack {
  enum class Step { Ahead, Reached, Claimed };

  int32 achievement;
  bool open;

  static PassTrack freeOf(const PassData& pass);
  static PassTrack paidOf(const PassData& pass);

  TableRows<AchievementData> steps() const;
  int64 progress() const;
  Step stateOf(const AchievementData& step) const;  // all steps of a locked track are Ahead
  bool hasReward() const;

  // Claims up to `mostSteps` steps and returns their rewards.
  std::vector<RewardData> claim(std::size_t mostSteps) const;
};

const IapData* productOf(const PassData& pass);
// Whether the pass is shown to the player. If it follows another pass, all free rewards of the earlier pass
// must have been claimed.
bool isListed(const PassData& pass);
bool hasReward(const PassData& pass);
