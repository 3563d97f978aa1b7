// A pass has two tracks of rewards for the same steps: a free one, and one for who has bought its product.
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
  Step stateOf(const AchievementData& step) const;  // all steps of a closed track lie ahead
  bool hasReward() const;

  // The rewards that were given.
  std::vector<RewardData> claim(std::size_t mostSteps) const;
};

const IapData* productOf(const PassData& pass);
// Some follow on others, whose free track has to be claimed to its end.
bool isListed(const PassData& pass);
bool hasReward(const PassData& pass);
