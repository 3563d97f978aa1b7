#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(GuildTables, levelsTakeMoreAndMore) {
  CommonData tables = tablesOf({{GUILD_LEVEL, "level=1; exp=100\nlevel=2; exp=200\nlevel=3; exp=300"}});
  const struct {
    int64 contribution, current;
    int32 next;
  } cases[] = {{0, 0, 100},     {99, 99, 100}, {100, 0, 200},
               {250, 150, 200}, {600, 0, 300}, {5'000'000'000, 4'999'999'400, 300}};
  for (const auto& [contribution, current, next] : cases) {
    EXPECT_EQ(tables.GetCurrentGuildExp(contribution), current) << contribution;
    EXPECT_EQ(tables.GetNextGuildExp(contribution), next) << contribution;
  }
  EXPECT_EQ(tablesOf({}).GetNextGuildExp(100), 0);
}

TEST(GuildTables, relicsAreFoundGroupByGroup) {
  CommonData tables =
      tablesOf({{RELIC_WAR,
                 "group_id=1; region_id=11; available=y; battle_start_id=1; battle_end_id=9\n"
                 "group_id=2; region_id=21; available=y; battle_start_id=5; battle_end_id=15\n"
                 "group_id=1; region_id=12; available=y; battle_start_id=9; battle_end_id=12\n"
                 "group_id=1; region_id=13; available=n; battle_start_id=16; battle_end_id=20"}});
  auto region = [](const RelicWarData* relic) { return relic ? relic->RegionId : 0; };
  const int32 byIndex[] = {11, 12, 21, 0};
  for (int32 index = 0; index < 4; ++index)
    EXPECT_EQ(region(tables.GetRelicWarDataByIndex(index)), byIndex[index]) << index;
  EXPECT_EQ(region(tables.GetRelicWarDataByBattleId(9)), 11);
  EXPECT_EQ(region(tables.GetRelicWarDataByBattleId(10)), 12);
  EXPECT_EQ(region(tables.GetRelicWarDataByBattleId(16)), 0);
  EXPECT_EQ(region(tables.GetRelicWarData(13)), 0);
}

TEST(GuildTables, relicsHelpByRank) {
  CommonData tables = tablesOf({{RELIC_BUFF,
                                 "grade=GRADE_2; rank=1; buff_value=30\n"
                                 "grade=GRADE_2; rank=3; buff_value=20\n"
                                 "grade=GRADE_2; rank=10; buff_value=10"}});
  EXPECT_EQ(tables.GetRelicBuff(ItemGrade::GRADE_2, 1)->BuffValue, 30);
  EXPECT_EQ(tables.GetRelicBuff(ItemGrade::GRADE_2, 2)->BuffValue, 20);
  EXPECT_EQ(tables.GetRelicBuff(ItemGrade::GRADE_2, 11), nullptr);
  EXPECT_EQ(tables.GetRelicBuff(ItemGrade::GRADE_1, 1), nullptr);
}
