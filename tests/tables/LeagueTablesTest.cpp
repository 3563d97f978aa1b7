#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(LeagueTables, divideTheLadder) {
  CommonData tables = tablesOf({{LEAGUE,
                                 "data_id=1; available=y; starting_rank=100\n"
                                 "data_id=9; available=n; starting_rank=50\n"
                                 "data_id=2; available=y; starting_rank=200\n"
                                 "data_id=3; available=y; starting_rank=300"}});
  auto league = [&](int32 stage) {
    const LeagueData* league = tables.GetLeague(stage);
    return league ? league->DataId : 0;
  };
  EXPECT_EQ(tables.MaxStageNo(), 599);
  EXPECT_EQ(league(0), 1);
  EXPECT_EQ(league(99), 1);
  EXPECT_EQ(league(100), 2);
  EXPECT_EQ(league(599), 3);
  EXPECT_EQ(league(600), 0);
  EXPECT_EQ(tablesOf({}).MaxStageNo(), -1);
}

TEST(LeagueTables, promotionsByTheirFight) {
  CommonData tables = tablesOf({{MILITARY_RANK,
                                 "group_id=2; data_id=1; available=y; battle_id=7\n"
                                 "group_id=1; data_id=1; available=y; battle_id=7\n"
                                 "group_id=1; data_id=1; available=y; battle_id=8"}});
  EXPECT_EQ(tables.GetMilitaryRankByBattleId(7)->GroupId, 2);
  EXPECT_EQ(tables.GetMilitaryRankByBattleId(8), nullptr);
}
