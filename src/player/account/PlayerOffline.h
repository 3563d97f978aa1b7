// The rewards for hunting while the game was closed.
#pragma once

#include <vector>

#include "records/RewardData.h"

struct OfflineRewardData {
  double OfflineTime = 0;  // the seconds that count
  int32 KillCountPerMin = 0;
  double Gold = 0, Exp = 0;
  std::vector<RewardData> results;
};

class PlayerOffline {
 public:
  // Paid once at login. A window shows it, and may pay it a second time.
  OfflineRewardData offlineReward;
  void GiveOfflineReward();
  void ResetOfflineReward() { offlineReward = {}; }
};
