#include <gtest/gtest.h>

#include "base/Format.h"
#include "support/TableFixture.h"

namespace {

std::string hitPoints(const CommonData& tables, int32 stages) {
  std::string text;
  for (int32 id = 1; id <= stages; ++id)
    text += formatText("{0} ", tables.GetBattleContentsData(id).BattleParam.Hp);
  return text;
}

}  // namespace

TEST(StageTables, makeTheLadderFromBlocks) {
  CommonData tables =
      tablesOf({{BATTLE_CONTENTS,
                 "boss_no=3; boss_rank=1; exp=10; gold=7; defense=0.5; move_speed=9; "
                 "hp_boss_no_exponent=2; damage_boss_no_exponent=1; gold_boss_no_exponent=3"}});
  const BattleContentsData& stage = tables.GetBattleContentsData(3);
  EXPECT_EQ(stage.BossNo, 3);
  EXPECT_EQ(stage.Gold, 64);
  EXPECT_EQ(stage.Exp, 40);
  EXPECT_EQ(stage.BattleParam.Hp, 208);
  EXPECT_EQ(stage.BattleParam.Damage, 102);
  EXPECT_EQ(stage.BattleParam.Defense, 0.5);
  EXPECT_EQ(stage.BattleParam.MoveSpeed, 0);
  EXPECT_EQ(tables.GetBattleContentsData(4).Id, 0);
}

TEST(StageTables, evenOutABlockWhereTheRankChanges) {
  const struct {
    const char *rows, *hitPoints;
  } cases[] = {
      {"boss_no=3; boss_rank=1; hp_boss_no_exponent=2\n"
       "boss_no=2; boss_rank=1; hp_boss_no_exponent=2",
       "200 203 208 215 224 "},
      {"boss_no=3; boss_rank=1; hp_boss_no_exponent=2\n"
       "boss_no=2; boss_rank=2; hp_boss_no_exponent=2",
       "200 205 210 215 224 "},
      {"boss_no=3; boss_rank=5; hp_boss_no_exponent=2\n"
       "boss_no=2; boss_rank=3; hp_boss_no_exponent=2\n"
       "boss_no=1; boss_rank=1; hp_boss_no_exponent=2",
       "200 205 210 215 225 235 "},
      {"boss_no=3; boss_rank=1; hp_boss_no_exponent=2\n"
       "boss_no=2; boss_rank=2; hp_boss_no_exponent=2; contents_type=HUNTING",
       "200 203 208 215 224 "},
      {"boss_no=2; boss_rank=1; hp_boss_no_exponent=1\n"
       "boss_no=0; boss_rank=1\n"
       "boss_no=1; boss_rank=1; hp_boss_no_exponent=1",
       "200 201 202 "},
  };
  for (const auto& [rows, expected] : cases) {
    CommonData tables = tablesOf({{BATTLE_CONTENTS, rows}});
    EXPECT_EQ(hitPoints(tables, static_cast<int32>(std::string_view(expected).size() / 4)), expected) << rows;
  }
}

TEST(StageTables, listOtherFights) {
  CommonData tables = tablesOf({{BATTLE_CONTENTS,
                                 "boss_no=2; boss_rank=1; hp_boss_no_exponent=1\n"
                                 "data_id=2; contents_type=DUEL; boss_no=1\n"
                                 "data_id=50; contents_type=RAID; boss_no=3; hp_boss_no_exponent=2; "
                                 "damage_boss_no_exponent=1; gold=7; exp=8; hp_check=1\n"
                                 "data_id=50; contents_type=RAID; boss_no=9\n"
                                 "data_id=51; contents_type=RAID; boss_no=0; hp_boss_no_exponent=1\n"
                                 "data_id=60; contents_type=WORLD_BOSS; boss_no=3; hp_check=1e9; "
                                 "damage_check=70\n"
                                 "boss_no=1; boss_rank=1; hp_boss_no_exponent=1"}});
  const BattleContentsData& raid = tables.GetBattleContentsData(50);
  EXPECT_EQ(raid.BattleParam.Hp, 90);
  EXPECT_EQ(raid.BattleParam.Damage, 3);
  EXPECT_EQ(raid.Gold, 7);
  EXPECT_EQ(raid.BossNo, 3);
  EXPECT_EQ(tables.GetBattleContentsData(51).BattleParam.Hp, 0);
  EXPECT_EQ(tables.GetBattleContentsData(60).BattleParam.Hp, 1e9);
  EXPECT_EQ(tables.GetBattleContentsData(60).BattleParam.Damage, 70);
  EXPECT_EQ(hitPoints(tables, 3), "200 201 202 ");

  EXPECT_EQ(tables.GetFirstIdForBattleContents(ContentsType::DUEL), 2);
  EXPECT_EQ(tables.GetFirstIdForBattleContents(ContentsType::RAID), 50);
  EXPECT_EQ(tables.GetFirstIdForBattleContents(ContentsType::LEAGUE), 0);
}

TEST(StageTables, refuseALadderThatCanNotStand) {
  for (const char* rows : {"boss_no=0; boss_rank=2", "data_id=9; boss_no=1; boss_rank=2",
                           "boss_no=2000000000; boss_rank=1", "boss_no=9; boss_rank=1; exp=4e18"})
    EXPECT_THROW(tablesOf({{BATTLE_CONTENTS, rows}}), TableError) << rows;
}

TEST(StageTables, goRoundTheRegionsWithTheLeagues) {
  std::string rows;
  for (int region = 1; region <= 30; ++region) rows += formatText("region_id={0}; available=y\n", region);
  const CommonData tables = tablesOf({{HUNTING, rows}});
  EXPECT_EQ(tables.GetHuntingId(1, 7), 6);
  EXPECT_EQ(tables.GetHuntingId(27, 5), 17);
}
