// The rewards for hunting while the game was closed or paused.
#pragma once

#include <vector>

#include "records/RewardData.h"

struct OfflineRewardData {
  double OfflineTime = 0;  // seconds that are rewarded
  int32 KillCountPerMin = 0;
  double Gold = 0, Exp = 0;
  std::vector<RewardData> results;
};

class PlayerOffline {
 public:
  // The reward that was given at login or after the pause, until its window opens. The window gives it a
  // second time if the player watches an advert.
  OfflineRewardData offlineReward;
  void GiveOfflineReward();
  void ResetOfflineReward() { offlineReward = {}; }
};
