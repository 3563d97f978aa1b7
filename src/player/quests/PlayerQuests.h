// Achievements, and everything that is counted in the same way: missions, passes, titles, summon levels. An
// achievement has one or more steps, which are reached and claimed one after the other.
#pragma once

#include "player/NotificationType.h"
#include "records/GameEnums.h"

class PlayerQuests {
 public:
  // Adds progress. Rules that change more than a quest call quest() on their Change instead.
  void DoQuest(int32 achievementId, int64 count);
  // Claims up to `count` reached steps.
  void GiveAchievementReward(int32 id, int32 count);
  void GiveAllAchievementReward(AchievementType type);  // claims all reached steps of this type
  bool GetRankerChallengeReward();                      // claims one reached league quest
  bool GetContentsOpenReward();                         // claims one reached reward for unlocked content

  int64 getAchievementRepeatCount(AchievementDataId id) const;  // returns the progress
  int64 GetAchievementTargetCount(AchievementDataId id) const;  // the required stage, level or count

  void CheckAchievementCompleted();  // completes DAILY_ALL_CLEAR after all other daily quests
  void checkAchievementResetTime();  // restarts the daily quests on a new day
  void checkEventSeason();  // resets the festival's quests, passes and days when a new season has started
  void countEventDay();
  void InvokeContentsOpen(NotificationType type);

  // Updates achievements whose progress is read from the player's state, such as the hero's level. Their
  // progress never goes down.
  void checkAchievementRepeatCount(AchievementDataId id);  // NONE: updates all of them
  void CheckEquipmentDrawAchievement();
  void checkLevelRewardAchievement();
  void deletePrecedingQuest();  // deletes claimed league quests if the next quest has begun
};
