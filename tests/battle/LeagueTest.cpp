#include "battle/BattleFixture.h"

using Mode = BattleContentsType;

namespace {

class LeagueTest : public BattleFixture {
 protected:
  std::vector<BattleResult> results;
  int choices = 0;  // how often the player was asked for the next fight
  Subscription result =
      Player::OnBattleResult.subscribe([this](BattleResult end, auto&&...) { results.push_back(end); });
  Subscription choice = Battle::OnShowBattleMode.subscribe([this] { ++choices; });

  void fell(BattleUnit& unit) {
    strike(unit);
    frames();
  }
};

TEST_F(LeagueTest, climbsAndRunsOnFromTheThirdWin) {
  setting(Reserved::AutoLeagueBattle) = true;
  for (int32 stage : {4, 5, 6}) {
    enter(Mode::LEAGUE);
    EXPECT_FALSE(battle().ContinuousBattleMode());
    EXPECT_EQ(battle().StageNo, stage);
    EXPECT_EQ(enemy().BattleParam().Hp, tables().GetBattleContentsData(stage).BattleParam.Hp);
    EXPECT_EQ(battle().GetMonsterStorage(1)->UserProp->UserName,
              tables().GetDummyNameByIndex(stage)->DummyName);
    fell(enemy());
    EXPECT_EQ(account().MaxStageNo, stage);
    if (stage < 6) pass(2);
  }
  EXPECT_TRUE(battle().ContinuousBattleMode());
  for (int32 stage : {7, 8}) {
    ASSERT_TRUE(fights(Mode::LEAGUE));
    EXPECT_EQ(battle().StageNo, stage);
    fell(stage == 7 ? enemy() : ownHero());
  }
  EXPECT_FALSE(battle().ContinuousBattleMode());
  EXPECT_EQ(enemy().State(), CreatureState::HAPPY);
  pass(5);
  EXPECT_FALSE(battle().InBattle());

  enter(Mode::LEAGUE);
  battle().PassedTime = 0.01f;
  pass(2);
  using enum BattleResult;
  EXPECT_EQ(results, (std::vector{WIN, WIN, WIN, WIN, LOSE, DRAW}));
  EXPECT_EQ(choices, 4);
  EXPECT_EQ(account().MaxStageNo, 7);

  // Without automatic battles, the player is asked after each win.
  setting(Reserved::AutoLeagueBattle) = false;
  for (int win = 0; win < 3; ++win) {
    enter(Mode::LEAGUE);
    fell(enemy());
  }
  EXPECT_FALSE(battle().ContinuousBattleMode());
}

TEST_F(LeagueTest, choosesItsStage) {
  const int32 top = tables().MaxStageNo(), endOfFirst = player().GetMaxStageNo(1);
  const int32 lowRank = tables().ruleInt("SMURFING_LOW_RANK");
  const struct {
    const char* name;
    bool climbs;
    int32 best, league, lowest, highest;
  } cases[] = {
      {"the top stays the top", true, top, 18, top, top},
      {"a replay lies below the best", false, endOfFirst + 9, 2, endOfFirst + 1, endOfFirst + 8},
      {"in an earlier league near its end", false, endOfFirst + 9, 1, endOfFirst - lowRank, endOfFirst},
      {"a beginner has two to replay", false, 1, 1, 1, 2},
  };
  for (const auto& each : cases)
    for (double draw : {0., 0.9999}) {
      SCOPED_TRACE(each.name);
      account().MaxStageNo = each.best;
      account().CurrentLeagueNo = each.league;
      battle().SetRankerChallenge(each.climbs);
      battle().GoLeagueBattle();
      chance().script({draw});
      ASSERT_TRUE(fights(Mode::LEAGUE));
      EXPECT_EQ(battle().StageNo, draw == 0 ? each.lowest : each.highest);
      fell(enemy());
      EXPECT_EQ(account().MaxStageNo, each.best);
    }
}

}  // namespace
