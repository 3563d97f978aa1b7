#include "player/account/Stake.h"
#include "player/territory/MonsterRace.h"
#include "player/territory/Roulette.h"
#include "support/PlayerFixture.h"

using enum CommonDataType;

class MiniGamesTest : public PlayerFixture {
 protected:
  using Table = TestTables::value_type;
  void beginWithGames(const Table& one, const Table& other = {NATION_FLAG, "code=DE"}) {
    begin({one,
           other,
           {LEAGUE, "available=y; league=LEAGUE_1; data_id=1; starting_rank=50"},
           {CONTENT_QUOTA,
            "type=FOLLOWER_QUEST; sub_type=1; charging_value=5; available=y\n"
            "type=FOLLOWER_RECRUITMENT; sub_type=1; charging_value=1; available=y\n"
            "type=FOLLOWER_RECRUITMENT; sub_type=2; charging_value=1; available=y\n"
            "type=MONSTER_RACE; sub_type=1; charging_value=1; available=y\n"
            "type=PICK_RANDOM_CARD; sub_type=1; charging_value=3; available=y\n"
            "type=DAILY_ROULETTE; sub_type=1; charging_value=5; available=y"}});
    player().initContentQuota();
  }
  static int32 questIn(int32 slot) { return store().GetFollowerQuest(slot)->DataId; }
};

TEST_F(MiniGamesTest, errandsChangeWithTheHourUnlessSomebodyIsOut) {
  beginWithGames(
      {FOLLOWER_QUEST,
       "data_id=1; available=y; prob=30; league_id=1; fellower_grade=GRADE_1; required_follower=2; "
       "required_time=90; reward_type=DIAMOND; reward_value=7\n"
       "data_id=2; available=y; prob=900; league_id=2\n"
       "data_id=3; available=y; prob=70; league_id=1"});
  chance().script({0.295, 0.295, 0.305});
  player().checkFollowerQuestRefreshTime();
  EXPECT_EQ(std::vector({questIn(0), questIn(1), questIn(2)}), std::vector({1, 1, 3}));

  player().HireFollower(ItemGrade::GRADE_1);
  player().AcceptFollowerQuest(0);
  EXPECT_EQ(told(), "TEXT_NOTIFICATION_NOT_ENOUGHT_FOLLOWER_TO_COMPLETE_QUEST");
  player().HireFollower(ItemGrade::GRADE_1);
  player().AcceptFollowerQuest(0);
  player().AcceptFollowerQuest(0);
  player().GetFollowerQuestReward(0);
  EXPECT_EQ(told(), "TEXT_NOTIFICATION_ALREADY_CONFIRM\nTEXT_NOTIFICATION_QUEST_NOT_FINISHED");
  EXPECT_EQ(store().GetFollower(0)->Count, 0);
  EXPECT_EQ(player().GetQuotaLeft(ContentQuotaType::FOLLOWER_QUEST, 1), 4);

  chance().script({0.9});
  for (auto [seconds, second] : {std::pair(3599, 1), {1, 3}}) {
    passTime(seconds);
    player().checkFollowerQuestRefreshTime();
    EXPECT_EQ(std::vector({questIn(0), questIn(1)}), std::vector({1, second}));
  }

  store().GetFollowerQuest(0)->Progress = static_cast<uint8>(FollowerQuestProgressState::GET_REWARD);
  player().GetFollowerQuestReward(0);
  player().GetFollowerQuestReward(0);
  EXPECT_EQ(account().Diamond, 7);
  EXPECT_EQ(store().GetFollower(0)->Count, 2);
}

TEST_F(MiniGamesTest, aRecruitmentTakesAllOfItsPriceOrNothing) {
  beginWithGames({SHOP, "available=y; shop_type=SHOP_FOLLOWER; data_id=1; price_value=300"});
  EXPECT_TRUE(player().RequestFollowerRecruitment(true));
  EXPECT_FALSE(player().RequestFollowerRecruitment(true));
  EXPECT_FALSE(player().RequestFollowerRecruitment(false));
  account().Diamond = 700;
  EXPECT_TRUE(player().RequestFollowerRecruitment(false));
  EXPECT_FALSE(player().RequestFollowerRecruitment(false));
  EXPECT_EQ(account().Diamond, 400);
}

TEST_F(MiniGamesTest, racesEndAtTheLineAndPayByPlace) {
  beginWithGames({MONSTER_RACE,
                  "monster_id=1; speed=100; mental=100\nmonster_id=2; speed=120; mental=100\n"
                  "monster_id=3; speed=110; mental=100\nmonster_id=4; speed=1; mental=100\n"
                  "monster_id=5; speed=1; mental=0\nmonster_id=6; speed=0"},
                 {RULE_SERVER, "id_alias=MONSTER_RACE_RANK_2_REWARD; value=250"});
  player().CreateMonsterRaceInfo();
  const auto& drawn = player().MonsterRaceInfo.MonsterIdList;
  EXPECT_EQ(std::set(drawn.begin(), drawn.end()).size(), 3);
  EXPECT_FALSE(MonsterRace::enter()) << "nobody is picked";

  player().MonsterRaceInfo = {{1, 2, 3}, 0};
  EXPECT_TRUE(MonsterRace::enter());
  EXPECT_FALSE(MonsterRace::enter());
  MonsterRace skipped(MonsterRace::skipped);
  skipped.runToTheEnd();
  EXPECT_NEAR(skipped.runners()[2].distance, 440, 0.01) << "he doesn't move after the winner";
  player().GiveMonsterRaceReward(skipped.rankOfPick());
  EXPECT_EQ(account().Diamond, 250);
  EXPECT_TRUE(drawn.empty());

  player().MonsterRaceInfo = {{5, 4}, 0};
  MonsterRace watched(MonsterRace::watched);
  int steps = 0;
  for (; !watched.isOver(); ++steps) watched.step(0.125f);
  EXPECT_EQ(steps, 80);
  EXPECT_LT(watched.runners()[0].distance, 1600) << "he keeps losing his nerve";

  player().MonsterRaceInfo = {{6}, 0};
  EXPECT_TRUE(MonsterRace(MonsterRace::skipped).isOver()) << "nobody would ever arrive";
}

TEST_F(MiniGamesTest, theWheelPaysItsSlotForEachSpin) {
  std::string rewards = "league_id=1";
  for (int slot = 1; slot <= 8; ++slot)
    rewards += formatText("; reward_type_{0}=DIAMOND; reward_value_{0}={0}", slot);
  beginWithGames({BONUS_GAME_REWARD, rewards}, {RULE_SERVER, "id_alias=ROULLET_FREE_COUNT; value=2"});
  Roulette wheel;
  wheel.shuffle();
  for (auto [angle, slot] : {std::pair{359.f, 7}, {22.5f, 0}, {23.f, 1}, {720 + 91.f, 2}})
    EXPECT_EQ(wheel.slotAt(angle), slot) << angle;

  ASSERT_TRUE(wheel.spend(true));
  wheel.payOut(3);
  EXPECT_EQ(account().Diamond, 2 * wheel.rewards()[3].Value);
  EXPECT_EQ(Roulette::spins.left(), 3);
  EXPECT_FALSE(wheel.spend(true)) << "the others are not free";
}

TEST_F(MiniGamesTest, cardsAddUp) {
  beginWithGames({RANDOM_CARD, "data_id=1; ability_type=GOLD; duration=30\ndata_id=2\ndata_id=3"},
                 {BONUS_GAME_REWARD, "league_id=1; reward_type_1=DIAMOND; reward_value_1=500"});
  for (int32 card : {1, 1, 2, 2}) player().PickRandomCard(card);
  EXPECT_EQ(store().GetItem(ItemType::RANDOMCARD_BUFF, 1)->Expired, serverTime().addHours(1));
  EXPECT_EQ(account().Diamond, 500) << "the fourth was one too many";
}

TEST_F(MiniGamesTest, aStakeIsSettledOnceAlsoWhenTheGameEnds) {
  begin();
  int paid = 0;
  Stake stake;
  stake.place([&] { ++paid; });
  Application::OnQuit();
  EXPECT_EQ(paid, 1);
  stake.settle();
  EXPECT_EQ(paid, 1);
}
