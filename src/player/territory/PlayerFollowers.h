// Followers and their quests, and what the monster race and the cards pay. The race itself is in
// MonsterRace.h, the wheel in Roulette.h.
#pragma once

#include <vector>

#include "player/Price.h"

class PlayerFollowers {
 public:
  static constexpr int32 followerQuestSlots = 10;
  static constexpr int32 freeRecruitment = 1, paidRecruitment = 2;  // the two quotas

  // Each hour of the clock, quests that nobody is out for give way to new ones.
  void checkFollowerQuestRefreshTime();
  void refreshFollowerQuest();
  void AcceptFollowerQuest(int32 index);
  void GetFollowerQuestReward(int32 index);

  // A recruitment is paid first; then one of some candidates is hired.
  Price GetRecruitmentPrice() const;
  bool RequestFollowerRecruitment(bool free);
  ItemGrade pickRandomFollower();
  void HireFollower(ItemGrade grade);

  struct {
    std::vector<int32> MonsterIdList;
    int32 SelectedIndex = -1;
  } MonsterRaceInfo;
  void resetMonsterRaceInfo() { MonsterRaceInfo = {}; }
  void CreateMonsterRaceInfo();  // draws the runners, unless there are some
  void GiveMonsterRaceReward(int32 rank);

  void PickRandomCard(int32 dataId);  // takes a pick, too
};
