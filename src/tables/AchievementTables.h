// Achievements and attendance rewards.
#pragma once

#include "tables/Table.h"

// One step of an achievement. Missions, quests, passes, titles and summon levels are all achievements.
TABLE_ROW(AchievementData, (int32, Id), (int32, SubId),
          // The step only counts after this quest is complete; 0 or less: from the start.
          (int32, PrecedingQuest, "preceding_id"), (AchievementType, Type, "repeat_type"),
          // The number that the player must reach to complete the step.
          (int64, RepeatCount),
          // The stage, level or similar that some achievements require.
          (int64, TargetCount),
          // The task of a guide's quest, such as KILL_MONSTER. It decides which screen the guide leads the
          // player to.
          (TutorialQuestType, QuestType), (std::string, NameAlias),
          (RewardData, Reward, "reward_type", "reward_id", "reward_value"),
          // Not used by the game:
          (std::string, Icon), (float, ResetHour), (std::string, GoogleAchievementId));

TABLE_ROW(AttendanceData, (int32, Day),
          (RewardData, Reward, "reward_type", "reward_data_id", "reward_value", whole));
using WeeklyAttendanceData = AttendanceData;

class AchievementTables {
 public:
  void read(TableReader& read);

  // Returns all steps. The steps of one achievement are together.
  TableRows<AchievementData> GetAchievementDatas() const { return achievements_.rows(); }
  TableRows<AchievementData> GetAchievementDatas(int32 id) const { return achievements_.rowsAt(id); }
  const AchievementData* GetFirstAchievementData(int32 id) const { return achievements_.rows(id).row(0); }
  const AchievementData* GetAchievementData(int32 id, int32 subId) const {
    return achievements_.find(id, subId);
  }
  TableRows<AchievementData> GetAchievementDatasByType(AchievementType type) const {
    return achievementsByType_.rows(type);
  }
  int32 GetAchievementTypeCount(AchievementType type) const {
    return static_cast<int32>(achievementsByType_.rowsAt(type).size());
  }

  const AttendanceData* GetAttendanceData(int32 day) const { return attendance_.find(day); }
  int32 GetAttendanceDataSize() const { return static_cast<int32>(attendance_.rows().size()); }
  const WeeklyAttendanceData* GetWeeklyAttendanceData(int32 day) const { return weeklyAttendance_.find(day); }
  int32 GetWeeklyAttendanceDataSize() const { return static_cast<int32>(weeklyAttendance_.rows().size()); }

 private:
  Table<AchievementData, &AchievementData::Id, &AchievementData::SubId> achievements_;
  Table<AchievementData, &AchievementData::Type> achievementsByType_;
  Table<AttendanceData, &AttendanceData::Day> attendance_, weeklyAttendance_;
};
