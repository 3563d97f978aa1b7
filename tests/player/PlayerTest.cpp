#include "records/messages/Account.h"
#include "records/messages/Connection.h"
#include "records/messages/Duel.h"
#include "support/PlayerFixture.h"

namespace {

struct PlayerTest : PlayerFixture {
  void logIn() {
    received<ConnectSuccessResPacket>()({.ServerTime = serverTime(),
                                         .ServerProp = std::make_shared<ServerProperty>(),
                                         .ResumeToken = "token"});
    ASSERT_TRUE(player().ConnectSuccessReceived());
  }
};

TEST_F(PlayerTest, countsPlayTimeAndMeasuresHunting) {
  begin();
  account().UserName = "";
  logIn();
  EXPECT_EQ(player().UserName(), Player::defaultName);
  engine.update(2.5);  // adds one second; the next frames add the rest
  EXPECT_EQ(player().PlayInfo.TotalTime, 1);
  frames();
  EXPECT_EQ(player().PlayInfo.TotalTime, 2);

  auto measured = [&](BattleContentsType mode, int32 kills, float seconds) {
    player().Fight.mode = mode;
    player().PlayInfo.WinningCount = kills;
    player().PlayInfo.TotalTime = seconds;
    engine.update(5);
    auto log = store().GetItem(ItemType::HUNTING_LOG, 1);
    return log ? log->Count : 0;
  };
  EXPECT_EQ(measured(BattleContentsType::HUNTING, 599, 600), 0);
  EXPECT_EQ(measured(BattleContentsType::LEAGUE, 600, 600), 0);
  EXPECT_EQ(measured(BattleContentsType::HUNTING, 1200, 600), 119);  // one more second has passed
}

TEST_F(PlayerTest, uploadsWithTheNextFrameWhenItMust) {
  begin();
  logIn();
  auto uploads = [&] { return raised(store().PropertyChangedEvent, [&] { frames(); }); };
  EXPECT_EQ(uploads(), 0);
  player().ForceStorageSync();
  EXPECT_EQ(uploads(), 1);
  EXPECT_EQ(uploads(), 0);
}

TEST_F(PlayerTest, keepsItsSwitchesAtOnce) {
  begin();
  player().SetAutoEquipped(false);
  player().SetAutoEnhancement(false);
  DataGame::Instance->LoadClientStoredData();
  EXPECT_FALSE(player().AutoEquipped() || player().AutoEnhancement());
  EXPECT_TRUE(player().AutoSynthesis());
  player().SetAutoSynthesis(false);
  EXPECT_FALSE(player().AutoSynthesis());
}

TEST_F(PlayerTest, sumsUpWhatIsSpentInQuickSuccession) {
  begin();
  constexpr auto type = ClientLoggingType::CD_Consume_Dia_Check;
  constexpr auto draw = ClientLoggingSubType::CD_DAF;
  int64 diamonds = 100;
  auto spent = [&] {
    diamonds -= 10;
    player().PushClientLoggingData(type, draw, 1, diamonds + 10, diamonds, 10);
    const ClientLoggingInfo& sum = *player().GetClientLoggingInfo(type, draw);
    return std::tuple(sum.Count, sum.Cost, sum.Before, sum.Current);
  };
  EXPECT_EQ(player().GetClientLoggingInfo(type, draw), nullptr);
  EXPECT_EQ(spent(), std::tuple(1, 10, 100, 90));
  EXPECT_EQ(spent(), std::tuple(2, 20, 100, 80));
  EXPECT_EQ(player().GetClientLoggingInfo(type, ClientLoggingSubType::CD_DTT), nullptr);
  passTime(2);
  EXPECT_EQ(spent(), std::tuple(1, 10, 80, 70));
}

TEST_F(PlayerTest, whatRunsOutEnds) {
  begin({{IAP,
          "market=MARKET_GOOGLE; inapp_type=IAP_GROWING_PACKAGE; data_id=30; available=y\n"
          "market=MARKET_GOOGLE; inapp_type=IAP_EVENT_PACKAGE; data_id=32; available=y\n"
          "market=MARKET_GOOGLE; inapp_type=IAP_EVENT_DAILY_FREE_PACKAGE; data_id=33; available=y\n"
          "market=MARKET_GOOGLE; inapp_type=IAP_LEAGUE_PACKAGE; data_id=31; available=y"},
         {AD_BUFF, "data_id=1"}});
  const auto packages = {30, 32, 33};
  for (int32 id : packages) player().UpdateItem(ItemType::IAP, id, 1, 10);
  player().UpdateItem(ItemType::LEAGUE_PACKAGE, 31, 1, 10);
  player().UpdateItem(ItemType::ADS_BUFF, 1, 1, 10);
  store().AddMail(std::make_shared<MailProperty>(
      MailProperty{.InstanceId = 1, .ExpiredTime = serverTime().addMinutes(10)}));
  store().SetBlock(static_cast<uint8>(BlockReasonType::CHATBAN), serverTime().addMinutes(10));
  account().LastUpdated = serverTime();
  logIn();
  auto held = [&] {
    return std::tuple(std::ranges::count_if(
                          packages, [](int32 id) { return store().GetItem(ItemType::IAP, id) != nullptr; }),
                      store().GetItem(ItemType::LEAGUE_PACKAGE, 31) != nullptr, player().AdBuffActivated(1),
                      store().GetMailCount(), account().BlockReason);
  };
  EXPECT_EQ(held(), std::tuple(3, true, true, 1, 3));
  passTime(600);  // to the exact end
  int buffs = raised(Player::OnAdsBuffChanged, [&] { engine.update(10); });
  EXPECT_EQ(buffs, 1);
  EXPECT_EQ(held(), std::tuple(0, false, false, 1, 0));
  EXPECT_TRUE(store().GetItem(ItemType::ADS_BUFF, 1));  // kept, because only the first use is free
  passTime(1);
  engine.update(10);
  EXPECT_EQ(store().GetMailCount(), 0);
}

TEST_F(PlayerTest, aBonusEndsWithItsCountdown) {
  begin({{RANDOM_CARD, "data_id=1; ability_type=GOLD; ability_value=50"},
         {PRIVATE_BUFF, "data_id=1; ability_type=FIELD_REWARD_UP; ability_value=50"},
         {IAP, "market=MARKET_GOOGLE; inapp_type=IAP_LEAGUE_PACKAGE; data_id=1; available=y"},
         {PACKAGE, "iap_data_id=1; ability_type_1=GOLD; ability_value_1=150"}});
  account().LastUpdated = serverTime();
  logIn();
  auto factor = [] { return player().AbilityOpt().GoldRewardUp * player().AbilityOpt().ItemRewardUp; };
  for (ItemType bonus : {ItemType::RANDOMCARD_BUFF, ItemType::PRIVATE_BUFF, ItemType::IAP}) {
    player().UpdateItem(bonus, 1, 1, 10);
    Change().recount();
    EXPECT_EQ(factor(), 1.5) << nameOf(bonus);
    for (int seconds = 0; seconds < 600; seconds += 25) {  // a longer step would count as time away
      passTime(25);
      engine.update(0.1);
    }
    EXPECT_EQ(factor(), 1) << nameOf(bonus);
    EXPECT_FALSE(store().GetItem(bonus, 1));
  }
}

TEST_F(PlayerTest, theFirstNameIsFree) {
  begin({{RULE_SERVER, "id_alias=CHANGE_NICKNAME_COST; value=300"}});
  account().UserName = Player::defaultName;
  struct Case {
    int64 diamonds;
    const char *name, *expected;
    int64 left;
    const char* told;
  };
  for (const auto& [had, name, expected, left, text] :
       {Case{0, "Ann", "Ann", 0, "TEXT_NOTIFICATION_CHANGE_NICKNAME"},
        {300, "Bob", "Bob", 0, "TEXT_NOTIFICATION_CHANGE_NICKNAME"},
        {300, "Bob", "Bob", 300, ""},
        {299, "Cid", "Cid", 0, ""}}) {
    account().Diamond = had;
    received<ChangeNickNameSuccessResPacket>()({name});
    EXPECT_EQ(player().UserName(), expected);
    EXPECT_EQ(account().Diamond, left);
    EXPECT_EQ(told(), text);
  }
}

TEST_F(PlayerTest, isToldOfALostDuelAndTheRanksItCost) {
  begin({{"text_client", "alias=TEXT_DUEL_DEFEATED; en=@0 @1 @2"}});
  store().RankingProp = std::make_shared<RankingProperty>(RankingProperty{.UserNo = 1, .Rank = 7});
  received<FinishDuelNotifyPacket>()({"Ann", 12});
  EXPECT_EQ(told(), "Ann 7 12");
  EXPECT_EQ(store().GetRankingProperty()->Rank, 12);
}

TEST_F(PlayerTest, aBannedPlayerLeaves) {
  begin();
  received<UserBlockNotifyPakcet>()({BlockReasonType::CHATBAN, serverTime()});
  EXPECT_FALSE(left);
  received<UserBlockNotifyPakcet>()({BlockReasonType::TEMPBAN, serverTime()});
  EXPECT_TRUE(left);
}

TEST_F(PlayerTest, getsNoTaxesForTheYearsSinceAnEmptyBattery) {
  begin();
  player().lastUpdatedTime = account().TerritoryTaxUpdated = DateTime(1970, 1, 1);
  player().GiveOfflineReward();
  EXPECT_EQ(account().TerritoryTaxUpdated, serverTime());
}

TEST_F(PlayerTest, huntsWhileTheGameIsClosed) {
  begin({{LEAGUE, "league=LEAGUE_1; data_id=1; starting_rank=100; available=y"},
         {BATTLE_CONTENTS, "data_id=1; gold=10; exp=3; random_box=9"},
         {RANDOM_BOX, "data_id=9; random_reward_group_id=1"},
         {RANDOM_REWARD, "group_id=1; reward_type=GROCERY; id=5; value_min=1; value_max=1; prob=10000"},
         {GROCERY,
          "id=5; idalias=ITEM_X; item_type=GROCERY\nid=7; idalias=ITEM_WILD_ESSENCE; item_type=GROCERY"},
         {PET,
          "data_id=1; available=y; equip_ability_type=EXP; equip_formula_type=SUM; equip_ability_value=100"},
         {RULE_SERVER,
          "id_alias=MAX_OFFLINE_REWARD_TIME; value=1\nid_alias=OFFLINE_REAWRD_PLAY_TIME_UNIT; value=5\n"
          "id_alias=OFFLINE_REAWRD_BASE_REWARD_RATIO; value=0.5\nid_alias=PET_ITEM_DROP_PROB; value=2000"}});
  struct Case {
    double away;
    int64 measured;
    double gold;
    int64 drops, essence;
  };
  // While the game is closed, the hero kills twelve monsters a minute, or more if he was measured to be
  // faster. This counts for one hour at most.
  for (const auto& [away, measured, gold, drops, essence] :
       {Case{29, 0, 0, 0, 0}, {60, 0, 60, 12, 12}, {60, 30, 150, 30, 30}, {7200, 0, 3600, 720, 720}}) {
    account().Gold = 0;
    own(5, 0);
    own(7, 0);
    player().UpdateItem(ItemType::HUNTING_LOG, 1, measured, 0, true);
    player().lastUpdatedTime = serverTime().addSeconds(-away);
    player().GiveOfflineReward();
    EXPECT_EQ(account().Gold, gold) << away;
    EXPECT_EQ(player().GetItemCount(5), drops) << away;
    EXPECT_EQ(player().GetItemCount(7), essence) << away;  // a probability above 1000 gives one for each kill
  }

  account().MaxStageNo = 0;  // the player hasn't won a stage yet, and hunts in the first one
  const Ref<HeroProperty> hero = store().GetHero(CreatureType::KNIGHT, 1);
  hero->Exp = account().Gold = 0;
  player().GiveReward({ItemType::PET, 1});  // doubles the experience, but not the gold
  player().GiveOfflineReward();
  EXPECT_EQ(account().Gold, 3600);
  EXPECT_EQ(hero->Exp, 2160);
}

}  // namespace
