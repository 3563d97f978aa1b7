// Followers and their quests, and the rewards of the monster race and the random cards. The race itself is in
// MonsterRace.h, the wheel in Roulette.h.
#pragma once

#include <vector>

#include "player/Price.h"

class PlayerFollowers {
 public:
  static constexpr int32 followerQuestSlots = 10;
  static constexpr int32 freeRecruitment = 1, paidRecruitment = 2;  // kinds of the quota FOLLOWER_RECRUITMENT

  // Each full hour, new quests replace the old ones, except quests that followers are doing or whose reward
  // hasn't been claimed yet.
  void checkFollowerQuestRefreshTime();
  void refreshFollowerQuest();
  void AcceptFollowerQuest(int32 index);
  void GetFollowerQuestReward(int32 index);

  // The player first takes a free recruitment or pays for one, and then hires one of the candidates.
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

  void PickRandomCard(int32 dataId);  // gives the card's diamonds or bonus, if a pick is left
};
