// Achievements and everything that counts like one: missions, passes, titles, draw levels. An achievement has
// one step, or several that are reached and claimed one after the other.
#pragma once

#include "player/NotificationType.h"
#include "records/GameEnums.h"

class PlayerQuests {
 public:
  // Adds progress. Rules that change more than quests count them on their Change.
  void DoQuest(int32 achievementId, int64 count);
  // Up to so many steps that were reached, with their rewards.
  void GiveAchievementReward(int32 id, int32 count);
  void GiveAllAchievementReward(AchievementType type);  // every reached step of the type
  bool GetRankerChallengeReward();                      // the lowest one that was reached
  bool GetContentsOpenReward();  // likewise, of the rewards for what has opened from the tower on

  int64 getAchievementRepeatCount(AchievementDataId id) const;  // the progress
  int64 GetAchievementTargetCount(
      AchievementDataId id) const;  // the stage, level or the like that it asks for

  void CheckAchievementCompleted();  // the quest for all daily quests
  void checkAchievementResetTime();  // daily quests begin anew
  void checkEventSeason();           // the festival's quests, passes and days, once its season is another one
  void countEventDay();
  void InvokeContentsOpen(NotificationType type);

  // Some achievements follow the player's state. They are brought up to it here, and never go back.
  void checkAchievementRepeatCount(AchievementDataId id);  // NONE: all of them
  void CheckEquipmentDrawAchievement();
  void checkLevelRewardAchievement();
  void deletePrecedingQuest();  // of the challenges that follow one another
};
