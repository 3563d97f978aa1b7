#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(AchievementTables, stepsInheritNames) {
  CommonData tables =
      tablesOf({{ACHIEVEMENT,
                 "id=1; sub_id=1; available=y; repeat_type=ACHIEVEMENT_REPEAT; name_alias=FIRST\n"
                 "id=1; sub_id=2; available=y; repeat_type=ACHIEVEMENT_REPEAT\n"
                 "id=2; sub_id=1; available=n; repeat_type=ACHIEVEMENT_REPEAT; name_alias=DROPPED\n"
                 "id=2; sub_id=2; available=y; repeat_type=ACHIEVEMENT_PERMANENT\n"
                 "id=3; sub_id=1; available=y; repeat_type=ACHIEVEMENT_DAILY\n"
                 "id=3; sub_id=2; available=y; repeat_type=ACHIEVEMENT_PERMANENT\n"
                 "id=3; sub_id=3; available=y; repeat_type=ACHIEVEMENT_DAILY; name_alias=LAST"},
                {ACHIEVEMENT_PASS, "id=4; sub_id=1; available=y; repeat_type=ACHIEVEMENT_REPEAT"}});
  auto name = [&](int32 id, int32 step) { return tables.GetAchievementData(id, step)->NameAlias; };
  EXPECT_EQ(name(1, 2), "FIRST");
  EXPECT_EQ(tables.GetAchievementData(2, 1), nullptr);
  EXPECT_EQ(name(2, 2), "DROPPED");
  EXPECT_EQ(name(3, 1), "");
  EXPECT_EQ(name(3, 2), "");
  EXPECT_EQ(name(4, 1), "");
}

TEST(AchievementTables, areOneForAllKinds) {
  const char* step = "id=7; sub_id=1; available=y; repeat_type=ACHIEVEMENT_PASS; repeat_count=5000000000";
  CommonData tables = tablesOf({{ACHIEVEMENT_PASS, step},
                                {ACHIEVEMENT, "id=9; available=y; repeat_type=ACHIEVEMENT_PASS"},
                                {ACHIEVEMENT_BATTLE, "id=8; available=y; repeat_type=ACHIEVEMENT_DAILY"}});
  auto passes = tables.GetAchievementDatasByType(AchievementType::ACHIEVEMENT_PASS);
  ASSERT_EQ(passes.size(), 2);
  EXPECT_EQ(passes[0].Id, 9);
  EXPECT_EQ(passes[1].RepeatCount, 5'000'000'000);
  EXPECT_EQ(tables.GetAchievementTypeCount(AchievementType::ACHIEVEMENT_DAILY), 1);
  EXPECT_THROW(tables.GetAchievementTypeCount(AchievementType::ACHIEVEMENT_VIP), std::out_of_range);
  EXPECT_EQ(tables.GetAchievementDatas().size(), 3);
  EXPECT_THROW(tables.GetAchievementDatas(1), std::out_of_range);
  EXPECT_THROW(tablesOf({{ACHIEVEMENT, step}, {ACHIEVEMENT_TITLE, step}}), TableError);
}

TEST(AchievementTables, attendancePaysWholeNumbers) {
  CommonData tables = tablesOf({{ATTENDANCE, "day=1; reward_type=GOLD; reward_value=2.7"}});
  EXPECT_EQ(tables.GetAttendanceData(1)->Reward.Value, 2);
  EXPECT_EQ(tables.GetWeeklyAttendanceData(1), nullptr);
}
