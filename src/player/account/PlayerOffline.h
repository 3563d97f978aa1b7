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
  // The reward that the player has received at login or after the pause. It is kept here until its window
  // opens. The window pays it a second time if the player watches an advert.
  OfflineRewardData offlineReward;
  void GiveOfflineReward();
  void ResetOfflineReward() { offlineReward = {}; }
};
