// The daily wheel. Its rewards are shuffled onto the slots, and the angle at which it stops says which is
// won.
//
//   Roulette wheel;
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

  static int32 freeSpinsLeft();  // the others cost an advertisement
  static int32 spinsAtOnce();    // so many are paid by one spin that claims all
  static float spinSeconds();

  void shuffle();  // the rewards of the player's league
  const std::vector<RewardData>& rewards() const { return _rewardList; }
  float angleOf(std::size_t slot) const;
  std::size_t slotAt(float degrees) const;

  // Takes one spin, or all that are free. False when there is none; the player is told.
  bool spend(bool claimAll);
  // The slot's reward, for each spin that was spent.
  RewardData payOut(std::size_t slot);

 private:
  std::vector<RewardData> _rewardList;
  int32 _rewardCount = 0;
};
