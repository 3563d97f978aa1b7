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
// A pass that follows another one is only listed when all free rewards of that one were claimed.
bool isListed(const PassData& pass);
bool hasReward(const PassData& pass);
