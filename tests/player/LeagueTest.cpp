#include "support/PlayerFixture.h"

namespace {

// Three leagues, which end with stages 9, 29 and 59. A victory pays 100 gold, and the random box 7 diamonds.
struct LeagueTest : PlayerFixture {
  void begin(std::string_view rules = "id_alias=NONE; value=0") {
    PlayerFixture::begin(
        {{LEAGUE,
          "data_id=1; league=LEAGUE_1; available=y; starting_rank=10\n"
          "data_id=2; league=LEAGUE_2; available=y; starting_rank=20; package_id_1=702\n"
          "data_id=3; league=LEAGUE_3; available=y; starting_rank=30"},
         {PACKAGE, "iap_data_id=702; popup_duration=60"},
         {RANDOM_BOX, "data_id=1; random_reward_group_id=1"},
         {RANDOM_REWARD, "group_id=1; reward_type=DIAMOND; value_min=7; value_max=7; prob=10000"},
         {RULE_SERVER, rules}});
  }
  static void fight(BattleResult result, int32 enemyStage = 0) {
    player().UpdateLeagueBattleResult({.Gold = 100, .RandomBoxId = 1},
                                      *tables().GetLeague(account().MaxStageNo), result, enemyStage);
  }
};

TEST_F(LeagueTest, stagesAreRanksOfLeagues) {
  begin();
  for (auto [stage, rank, league] :
       {std::tuple(1, 9, 1), {9, 1, 1}, {10, 20, 2}, {29, 1, 2}, {30, 30, 3}, {59, 1, 3}, {60, 0, 0}}) {
    account().MaxStageNo = stage;
    EXPECT_EQ(player().GetLeagueRank(stage), rank) << stage;
    EXPECT_EQ(player().GetCurrentLeagueId(), league) << stage;
  }
  for (auto [league, first, last] : {std::tuple(0, 1, -1), {1, 1, 9}, {2, 10, 29}, {3, 30, 59}}) {
    EXPECT_EQ(player().GetMinStageNo(league), first);
    EXPECT_EQ(player().GetMaxStageNo(league), last);
  }

  account().MaxStageNo = 12;
  for (auto [step, moves, league] : {std::tuple(-1, false, 1), {1, true, 2}, {1, false, 2}, {-1, true, 1}}) {
    EXPECT_EQ(player().ChangeCurrentLanguage(step), moves);
    EXPECT_EQ(account().CurrentLeagueNo, league);
  }
}

TEST_F(LeagueTest, aFightPaysByItsResult) {
  begin(
      "id_alias=PVP_LOSE_REWARD_RATIO; value=0.25\n"
      "id_alias=PVP_DRAW_REWARD_RATIO; value=0.5\n"
      "id_alias=FIRST_PLACE_REWARD_1; value=1000\n"
      "id_alias=BOSS_KILL_DIAMOND_REWARD_VALUE; value=10\n"
      "id_alias=BOSS_KILL_MAX_DIAMOND_REWARD_VALUE; value=150\n"
      "id_alias=SMURFING_RANDOM_MAX_REWARD_COUNT; value=2");
  using enum BattleResult;
  const struct {
    const char* name;
    int32 before, enemy;
    BattleResult result;
    int32 after;
    double gold;
    int64 diamonds;
    int leagueChanges = 0, masteryPoints = 0;
    bool climbs = true;
  } cases[] = {
      {"a defeat", 3, 0, LOSE, 3, 25, 0},
      {"a draw", 3, 0, DRAW, 3, 50, 0},
      {"a stage up", 3, 4, WIN, 4, 100, 40},
      {"first place", 8, 9, WIN, 9, 100, 90 + 1000},
      {"the next league", 9, 10, WIN, 10, 100, 100, 1},
      {"a twentieth stage, with the most diamonds", 19, 20, WIN, 20, 100, 150, 0, 1},
      {"a first place that has no prize", 28, 29, WIN, 29, 100, 150},
      {"an opponent who isn't ahead", 59, 59, WIN, 59, 100, 7},
      {"a replay", 1, 2, WIN, 1, 100, 7, 0, 0, false},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    account().MaxStageNo = each.before;
    account().Gold = 0;
    account().Diamond = account().MasteryPoint3 = 0;
    player().Fight.rankerChallenge = each.climbs;
    EXPECT_EQ(raised(Player::OnLeagueChanged, [&] { fight(each.result, each.enemy); }), each.leagueChanges);
    EXPECT_EQ(account().MaxStageNo, each.after);
    EXPECT_EQ(account().Gold, each.gold);
    EXPECT_EQ(account().Diamond, each.diamonds);
    EXPECT_EQ(account().MasteryPoint3, each.masteryPoints);
  }
  EXPECT_TRUE(store().GetItem(ItemType::LEAGUE_PACKAGE, 702));
}

TEST_F(LeagueTest, aStageLightsTheDotOfWhatItOpens) {
  begin("id_alias=CONTENTS_LIMIT_FOR_RANDOMCARD; value=4");
  store().AddContentQuota(std::make_shared<ContentQuotaProperty>(
      ContentQuotaProperty{1, static_cast<uint8>(ContentQuotaType::PICK_RANDOM_CARD), 1, {}, 1}));
  for (int32 stage : {2, 3}) {
    account().MaxStageNo = stage;
    fight(BattleResult::WIN, stage + 1);
    EXPECT_EQ(dot(NotificationType::PICK_RANDOM_CARD_QUOTA_REMAINED), stage == 3);
  }
}

TEST_F(LeagueTest, withoutItsRuleNothingDrops) {
  begin();
  player().GiveHuntingRandomReward({.RandomBoxId = 1}, 0);
  EXPECT_EQ(account().Diamond, 0);
  EXPECT_EQ(player().PlayInfo.WinningCount, 1);
}

}  // namespace
