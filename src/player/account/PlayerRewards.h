// Gives rewards, and shows them to the player and to others.
#pragma once

#include <vector>

#include "records/RewardData.h"

// Adds a reward to a list. If the list already contains the same thing, only its amount grows.
void addReward(std::vector<RewardData>& rewards, const RewardData& reward);

class PlayerRewards {
 public:
  // Returns false for kinds of items that can't be rewards.
  bool GiveReward(const RewardData& reward);
  void GiveReward(ItemType type, int32 dataId, double value, bool notification);

  // Returns a random reward from the small games for the player's league. Its type is NONE if the league has
  // no rewards.
  RewardData PickBonusGameReward();

  void ShowItemAcquisitionNotification(ItemType type, int32 dataId, double count, double duration = 0.65);
  void ShowItemAcquisitionNotification(const RewardData& reward, double duration = 0.65) {
    ShowItemAcquisitionNotification(reward.ItemType, reward.DataId, reward.Value, duration);
  }

  // Sends a chat line or an announcement. Does nothing if the account is younger than twelve hours. Players
  // who haven't chosen a name aren't announced.
  void chatReq(ChatType type, SystemMsgType message, ItemGrade grade, int32 dataId, int64 value = 0);
  // Announces something rare to everybody. Returns false if it isn't rare enough for the player's league.
  bool Announce(SystemMsgType message, ItemGrade grade, int32 dataId, int64 value = 0);
};
