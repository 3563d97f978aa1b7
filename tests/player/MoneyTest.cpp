#include "records/messages/Connection.h"
#include "support/PlayerFixture.h"

namespace {

struct MoneyTest : PlayerFixture {};

TEST_F(MoneyTest, goldGoesInWholePieces) {
  begin();
  struct Case {
    double change, gold, statistics;
  };
  for (auto [change, gold, statistics] : {Case{2.5, 2, 2.5}, {3.5, 4, 3.5}, {-2.5, -2, 0}, {0.4, 0, 0.4}}) {
    account().Gold = 0;
    player().ResetPlayInfo();
    player().UpdateMoney(change, 0);
    EXPECT_EQ(account().Gold, gold) << change;
    EXPECT_EQ(player().PlayInfo.TotalGold, statistics) << change;
  }
}

TEST_F(MoneyTest, logsAllThatWasGained) {
  begin({{RULE_SERVER, "id_alias=ENABLE_EVENT_ITEM_SHOP; value=1"},
         {SHOP, "shop_type=SHOP_EVENT_ITEM; data_id=1; price_type=GROCERY; price_data_id=5; available=y"},
         {ACHIEVEMENT, "id=20007; repeat_type=ACHIEVEMENT_EVENT; repeat_count=50; available=y"}});
  player().UpdateMoney(0, 70);
  player().UpdateMoney(0, -30);
  player().UpdateItem(ItemType::GROCERY, 5, 9);
  player().UpdateItem(ItemType::GROCERY, 5, -4);
  player().UpdateItem(ItemType::GROCERY, 6, -4);  // the player has none
  EXPECT_EQ(account().Diamond, 40);
  EXPECT_EQ(store().GetItem(ItemType::ITEM_LOG, 0)->Count, 70);
  EXPECT_EQ(player().GetItemCount(5), 5);
  EXPECT_EQ(store().GetItem(ItemType::ITEM_LOG, 5)->Count, 9);
  EXPECT_EQ(player().getAchievementRepeatCount(AchievementDataId::EVENT_GET_EVENT_ITEM_1), 9)
      << "the quest to collect the event's item";
  EXPECT_EQ(store().GetItem(ItemType::GROCERY, 6), nullptr);
}

TEST_F(MoneyTest, tellsOperatorsTheBalanceBeforeAndAfterAPayment) {
  begin({{RULE_SERVER, "id_alias=CHANGE_NICKNAME_COST; value=100"}});
  online();
  account().Diamond = 250;
  player().UpdateUserName("Mia");
  const auto line = heard<ClientLogReqPacket>();
  EXPECT_EQ(line.ClientLog.str(), "CD, NMC, val:-100, cur:150");
  EXPECT_EQ(std::tuple(line.LogValue1, line.LogValue2, line.LogValue3), std::tuple(-100, 250, 150));
}

TEST_F(MoneyTest, saysWhichMoneyWasGained) {
  begin();
  std::string gained;
  auto hear = Player::OnMoneyAcquired.subscribe(
      [&](ItemType type, int32 id) { gained += fmt::format("{} {}, ", nameOf(type), id); });
  player().UpdateMoney(0.4, 0);
  player().UpdateMoney(-2, -1);
  player().UpdateMoney(0, 5);
  player().UpdateItem(ItemType::DIAMOND, 7, 1);
  EXPECT_EQ(gained, "GOLD 0, DIAMOND 0, DIAMOND 7, ");
}

TEST_F(MoneyTest, anItemKeepsItsTime) {
  begin();
  DateTime ends = serverTime().addMinutes(30);
  player().UpdateItem(ItemType::ADS_BUFF, 1, 1, 30);
  passTime(60);
  player().UpdateItem(ItemType::ADS_BUFF, 1, 1, 30);
  EXPECT_EQ(store().GetItem(ItemType::ADS_BUFF, 1)->Expired, ends);
}

}  // namespace
