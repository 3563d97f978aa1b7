// What the hero has hunted while the game was closed.
#pragma once

#include <vector>

#include "records/RewardData.h"

struct OfflineRewardData {
  double OfflineTime = 0;  // seconds that count
  int32 KillCountPerMin = 0;
  double Gold = 0, Exp = 0;
  std::vector<RewardData> results;
};

class PlayerOffline {
 public:
  // Granted once, at login; a popup shows it and may grant it again.
  OfflineRewardData offlineReward;
  void GiveOfflineReward();
  void ResetOfflineReward() { offlineReward = {}; }
};
