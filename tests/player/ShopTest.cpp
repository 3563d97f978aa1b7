#include "player/shop/Products.h"
#include "records/messages/Account.h"
#include "support/PlayerFixture.h"

namespace {

struct ShopTest : PlayerFixture {};

TEST_F(ShopTest, sellsAsOftenAsThereAreUses) {
  begin({{GROCERY, "id=5; idalias=ITEM_X; item_type=GROCERY"},
         {CONTENT_QUOTA,
          "type=SHOP_ITEM; sub_type=3; interval_type=CHARGING_INTERVAL_DAILY; charging_value=1; "
          "available=y"},
         {SHOP,
          "shop_type=SHOP_RUBY; data_id=3; price_type=GROCERY; price_data_id=5; price_value=30; "
          "reward_type=DIAMOND; reward_value=100; content_quota_type=SHOP_ITEM; content_quota_sub_type=3; "
          "available=y\n"
          "shop_type=SHOP_EVENT_ITEM; data_id=1; price_type=GOLD; price_value=1000; reward_type=DIAMOND; "
          "reward_value=100; available=y\n"
          "shop_type=SHOP_EVENT_ITEM; data_id=2; price_type=GOLD; price_value=1; reward_type=EMBLEM; "
          "available=y"},
         {RULE_SERVER, "id_alias=ENABLE_EVENT_EXCHANGE_ONE_PLUS; value=1"}});
  player().initContentQuota();
  own(5, 29);
  player().BuyShopItem(ShopType::SHOP_RUBY, 3);
  EXPECT_EQ(told(), "TEXT_NOTIFICATION_NOT_ENOUGH_GROCERY");  // and the day's only purchase isn't used up
  own(5, 100);
  account().Gold = 999.6;
  struct Case {
    ShopType shop;
    int32 id;
    int64 groceries, diamonds;
    const char* told;
  };
  const char* bought = "TEXT_GETTING_ITEM_VALUE\nTEXT_PURCHASE_SUCCESS";
  for (const auto& [shop, id, left, diamonds, text] :
       {Case{ShopType::SHOP_RUBY, 3, 70, 100, bought},
        {ShopType::SHOP_RUBY, 3, 70, 100, ""},
        {ShopType::SHOP_EVENT_ITEM, 1, 70, 100, "TEXT_NOTIFICATION_NOT_ENOUGH_GOLD"},
        {ShopType::SHOP_EVENT_ITEM, 2, 70, 100, ""}}) {  // shops can't sell emblems, so nothing is paid
    player().BuyShopItem(shop, id);
    EXPECT_EQ(player().GetItemCount(5), left) << id;
    EXPECT_EQ(account().Diamond, diamonds) << id;
    EXPECT_EQ(told(), text) << id;
  }
  EXPECT_EQ(account().Gold, 999.6);
  account().Gold = 1000;
  player().BuyShopItem(ShopType::SHOP_EVENT_ITEM, 1);
  EXPECT_EQ(account().Diamond, 300);  // the event doubles the reward
}

const char* products =
    "market=MARKET_GOOGLE; inapp_type=IAP_DIAMOND; data_id=11; product_id=dia; cash_price=40; price_kr=1199; "
    "value=1000; available=y\n"
    "market=MARKET_GOOGLE; inapp_type=IAP_GROWING_PACKAGE; data_id=30; product_id=pack; cash_price=1; "
    "value=500; "
    "one_plus=y; duration=7; free_league_id=2; available=y\n"
    "market=MARKET_GOOGLE; inapp_type=IAP_DAILY_FREE_PACKAGE; data_id=31; product_id=gift; available=y";

struct ProductTest : PlayerFixture {
  void begin() {
    PlayerFixture::begin(
        {{IAP, products},
         {LEAGUE,
          "data_id=1; league=LEAGUE_1; available=y; starting_rank=10\n"
          "data_id=2; league=LEAGUE_2; available=y; starting_rank=20"},
         {PACKAGE,
          "iap_data_id=30; purchase_interval=CHARGING_INTERVAL_WEEKLY; reward_type_1=GOLD; "
          "reward_value_1=7; reward_type_2=EXP; reward_value_2=0.5; reward_type_3=GOLD; reward_value_3=9\n"
          "iap_data_id=31; purchase_interval=CHARGING_INTERVAL_DAILY"},
         {GROCERY,
          "id=1; idalias=ITEM_CASH; item_type=GROCERY\nid=101; idalias=ITEM_VORN_POINT; item_type=GROCERY"},
         {RULE_SERVER,
          "id_alias=IAP_DIAMOND_PURCHASE_BONUS_VALUE; value=10\n"
          "id_alias=IAP_DIAMOND_PURCHASE_BONUS_MAX_VALUE; value=30"}});
    own(1, 50);
    own(101, 119);
    online();
  }
  std::vector<std::pair<bool, std::string>> ended;
  Subscription hear = IAPManager::PurchaseCompletedEvent.subscribe(
      [this](bool success, const std::string& product) { ended.emplace_back(success, product); });
};

TEST_F(ProductTest, isPaidWhenTheServerHasConfirmed) {
  begin();
  EXPECT_TRUE(player().BuyIapProdcutByCash("dia"));
  EXPECT_EQ(heard<GetDeveloperPayloadReqPacket>().ProductId.str(), "dia");
  say(GetDeveloperPayloadSuccessResPacket{IapPurchaseType::CASH, "ticket"});
  auto request = heard<VerifyGoogleReceiptReqPacket>();
  EXPECT_EQ(request.ProductId.str(), "dia");
  EXPECT_EQ(request.OrderId.str(), "cash");
  EXPECT_EQ(player().GetItemCount(1), 50);
  say(VerifyGoogleReceiptSuccessResPacket{IapPurchaseType::CASH, "dia"});
  EXPECT_EQ(heard<InsertMailReq>().MailProp->Value, 1000);
  EXPECT_EQ(player().GetItemCount(1), 10);
  EXPECT_EQ(ended, (std::vector<std::pair<bool, std::string>>{{true, "dia"}}));

  EXPECT_FALSE(player().BuyIapProdcutByCash("dia"));
  EXPECT_EQ(told(), "TEXT_PRODUCT_DELIVERED_TO_MAILBOX\nTEXT_NOTIFICATION_NOT_ENOUGH_CASH");
  EXPECT_TRUE(player().BuyIapProdcutByVornPoint("dia"));  // costs all 119 Vorn Points
}

// However a purchase fails, its end must be reported, because buttons wait for it.
TEST_F(ProductTest, endsWithoutPaymentWhenSomethingIsWrong) {
  begin();
  player().BuyIapProdcutByCash("dia");
  heard<GetDeveloperPayloadReqPacket>();
  say(GetDeveloperPayloadFailResPacket{});
  EXPECT_TRUE(comes([&] { return ended.size() == 1; }));

  player().BuyIapProdcutByCash("dia");
  heard<GetDeveloperPayloadReqPacket>();
  say(GetDeveloperPayloadSuccessResPacket{IapPurchaseType::CASH, "ticket"});
  heard<VerifyGoogleReceiptReqPacket>();
  own(1, 39);  // the cash was spent meanwhile
  say(VerifyGoogleReceiptSuccessResPacket{IapPurchaseType::CASH, "dia"});
  EXPECT_TRUE(comes([&] { return ended.size() == 2; }));

  server.hangUp();
  ASSERT_TRUE(comes([] { return !isConnected(); }));
  own(1, 50);
  player().BuyIapProdcutByCash("dia");
  ASSERT_EQ(ended.size(), 3u);
  for (const auto& [success, product] : ended) EXPECT_FALSE(success);
  EXPECT_EQ(player().GetItemCount(1), 50);
  EXPECT_EQ(store().GetItem(ItemType::IAP, 11), nullptr);
}

TEST_F(ProductTest, givesMoreDiamondsEachTime) {
  begin();
  for (int amount : {1000, 1100, 1200, 1300, 1300}) {
    player().FinishPurchase(true, "dia", IapPurchaseType::CASH);
    EXPECT_EQ(heard<InsertMailReq>().MailProp->Value, amount);
  }
}

TEST_F(ProductTest, isOfferedFromItsLeagueOn) {
  begin();
  for (int32 stage : {9, 10}) {  // the last of the first league, and the first of the second one
    account().MaxStageNo = stage;
    EXPECT_EQ(isOffered(*tables().GetIapData("pack")), stage == 10);
  }
}

TEST_F(ProductTest, mailsPackagesUpToTheirFirstGap) {
  begin();
  player().FinishPurchase(true, "pack", IapPurchaseType::CASH);
  for (double value : {500, 7, 500, 7}) EXPECT_EQ(heard<InsertMailReq>().MailProp->Value, value);
  EXPECT_EQ(store().GetItem(ItemType::IAP, 30)->Expired, DateTime(2026, 3, 21));  // until the next Saturday

  player().FinishPurchase(true, "gift", IapPurchaseType::IN_APP);
  EXPECT_EQ(store().GetItem(ItemType::IAP, 31)->Expired, DateTime(2026, 3, 15));  // until midnight
}

TEST_F(ShopTest, theJackpotIsWonByItsChance) {
  begin({{GROCERY, "id=5; idalias=ITEM_X; item_type=GROCERY"},
         {CONTENT_QUOTA,
          "type=EVENT_JACKPOT; sub_type=1; interval_type=CHARGING_INTERVAL_DAILY; "
          "charging_value=3; available=y"},
         {EVENT_JACKPOT, "ratio=5; prob=30"},
         {SHOP,
          "shop_type=SHOP_EVENT_JACKPOT; data_id=1; price_type=GROCERY; price_data_id=5; price_value=2; "
          "reward_type=DIAMOND; reward_value=10; content_quota_type=EVENT_JACKPOT; "
          "content_quota_sub_type=1; available=y"}});
  player().initContentQuota();
  own(5, 100);
  struct Case {
    double roll;  // from 0 to 1, which becomes a number from 1 to 99
    int32 ratio;
    int64 diamonds, stake;
    const char* told;
  };
  for (const auto& [roll, ratio, diamonds, stake, text] :
       {Case{29.5 / 99, 5, 50, 98, "TEXT_GETTING_ITEM_VALUE"},
        {30.5 / 99, 5, 50, 96, "TEXT_EVENT_JACKPOT_MISS"},
        {0, 6, 50, 94, "TEXT_EVENT_JACKPOT_MISS"},
        {0, 5, 50, 94, "TEXT_NOTIFICATION_NOT_ENOUGH_CONTENTQUOTA"}}) {
    chance().script({roll});
    player().GetJackpotReward(ratio);
    chance().script({});
    EXPECT_EQ(account().Diamond, diamonds);
    EXPECT_EQ(player().GetItemCount(5), stake);
    EXPECT_EQ(told(), text);
  }
}

TEST_F(ShopTest, theEventDungeonPaysByTheWave) {
  begin({{RANDOM_BOX, "data_id=9; random_reward_group_id=1"},
         {RANDOM_REWARD, "group_id=1; reward_type=GOLD; value_min=10; prob=10000"},
         {EVENT_DUNGEON, "region_id=1; randombox_id=9"}});
  for (int32 region : {1, 2}) player().GiveEventDungeonReward(region, 3);
  EXPECT_EQ(account().Gold, 30);
}

}  // namespace
