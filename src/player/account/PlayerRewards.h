// What rewards do, and how the player and others hear of them.
#pragma once

#include <vector>

#include "records/RewardData.h"

// Puts a reward on a list on which equal things are one entry.
void addReward(std::vector<RewardData>& rewards, const RewardData& reward);

class PlayerRewards {
 public:
  // False for kinds of items that are no rewards.
  bool GiveReward(const RewardData& reward);
  void GiveReward(ItemType type, int32 dataId, double value, bool notification);

  // Any of the rewards that the mini-games give in the player's league; of the kind NONE when there are none.
  RewardData PickBonusGameReward();

  void ShowItemAcquisitionNotification(ItemType type, int32 dataId, double count, double duration = 0.65);
  void ShowItemAcquisitionNotification(const RewardData& reward, double duration = 0.65) {
    ShowItemAcquisitionNotification(reward.ItemType, reward.DataId, reward.Value, duration);
  }

  // A line in everybody's chat, or a message of the player's. Accounts of the last twelve hours stay silent.
  void chatReq(ChatType type, SystemMsgType message, ItemGrade grade, int32 dataId, int64 value = 0);
  // Tells everybody of something rare. False when it isn't rare enough for the player's league.
  bool Announce(SystemMsgType message, ItemGrade grade, int32 dataId, int64 value = 0);
};
