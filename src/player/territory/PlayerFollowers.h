// Followers and their quests, and the rewards of the monster race and the cards. The race itself is in
// MonsterRace.h, the wheel in Roulette.h.
#pragma once

#include <vector>

#include "player/Price.h"

class PlayerFollowers {
 public:
  static constexpr int32 followerQuestSlots = 10;
  static constexpr int32 freeRecruitment = 1, paidRecruitment = 2;  // the two quotas

  // Each full hour, new quests replace the old ones, except quests that followers are doing or whose reward
  // hasn't been claimed yet.
  void checkFollowerQuestRefreshTime();
  void refreshFollowerQuest();
  void AcceptFollowerQuest(int32 index);
  void GetFollowerQuestReward(int32 index);

  // The player pays for a recruitment first, and then hires one of the candidates.
  Price GetRecruitmentPrice() const;
  bool RequestFollowerRecruitment(bool free);
  ItemGrade pickRandomFollower();
  void HireFollower(ItemGrade grade);

  struct {
    std::vector<int32> MonsterIdList;
    int32 SelectedIndex = -1;
  } MonsterRaceInfo;
  void resetMonsterRaceInfo() { MonsterRaceInfo = {}; }
  void CreateMonsterRaceInfo();  // chooses the runners, unless there are some already
  void GiveMonsterRaceReward(int32 rank);

  void PickRandomCard(int32 dataId);  // also takes one of the picks
};
