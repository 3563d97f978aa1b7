// The daily wheel. Its rewards are placed on the slots in random order. The angle at which the wheel stops
// decides the reward.
//
//   Roulette wheel;
//   wheel.shuffle();
//   if (!wheel.spend(claimAll)) return;
//   ... it turns for Roulette::spinSeconds() ...
//   wheel.payOut(wheel.slotAt(angle));
#pragma once

#include <vector>

#include "player/account/Quota.h"
#include "records/RewardData.h"

class Roulette {
 public:
  static constexpr Quota spins{ContentQuotaType::DAILY_ROULETTE};
  static constexpr float degreesPerSecond = 720 * 1.3f;

  static int32 freeSpinsLeft();  // each spin after these costs an advert
  static int32 spinsAtOnce();    // the number of rewards for a spin that claims all
  static float spinSeconds();

  void shuffle();  // places the rewards for the player's league
  const std::vector<RewardData>& rewards() const { return _rewardList; }
  float angleOf(std::size_t slot) const;
  std::size_t slotAt(float degrees) const;

  // Takes one spin, or spinsAtOnce() spins if `claimAll` is true. Returns false if there is none, or if the
  // wheel has no rewards yet.
  bool spend(bool claimAll);
  // Gives the slot's reward once for each spin that was taken.
  RewardData payOut(std::size_t slot);

 private:
  std::vector<RewardData> _rewardList;
  int32 _rewardCount = 0;
};
