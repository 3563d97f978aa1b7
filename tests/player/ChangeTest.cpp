#include "player/account/Deposits.h"
#include "records/messages/GuildActions.h"
#include "support/PlayerFixture.h"

namespace {

struct ChangeTest : PlayerFixture {};

TEST_F(ChangeTest, tellsOnceWhatManyRulesHaveDone) {
  begin();
  int pets = 0, skills = 0;
  int64 diamondsThen = 0;
  auto hearPets = Player::OnPetChanged.subscribe([&] {
    ++pets;
    diamondsThen = account().Diamond;
  });
  auto hearSkills = Player::OnSkillChanged.subscribe([&](int32) { ++skills; });
  {
    Change all;
    for (int i = 0; i < 3; ++i) {
      Change part;
      part.raise(Player::OnPetChanged).raise(Player::OnSkillChanged, i % 2);
      player().UpdateMoney(0, 10);
    }
    EXPECT_EQ(pets, 0);
  }
  EXPECT_EQ(pets, 1);
  EXPECT_EQ(skills, 2);  // once for each skill that has changed
  EXPECT_EQ(diamondsThen, 30);
}

TEST_F(ChangeTest, whoHearsOfAChangeMayMakeAnother) {
  begin();
  int rings = 0;
  auto hear = Player::OnPetChanged.subscribe(
      [&] { rings = raised(Player::OnRingChanged, [] { Change().raise(Player::OnRingChanged); }); });
  Change().raise(Player::OnPetChanged);
  EXPECT_EQ(rings, 1);
}

TEST_F(ChangeTest, takesAllOfAPriceOrNothing) {
  begin();
  account().Gold = 10;
  account().Diamond = 10;
  own(5, 10);
  struct Case {
    Price price;
    std::string told;
  };
  for (const auto& [price, missing] : {Case{gold(11), "TEXT_NOTIFICATION_NOT_ENOUGH_GOLD"},
                                       {diamonds(11), "TEXT_NOTIFICATION_NOT_ENOUGH_DIAMOND"},
                                       {groceries(5, 11), "TEXT_NOTIFICATION_NOT_ENOUGH_GROCERY"},
                                       {gold(10), ""},
                                       {diamonds(10), ""},
                                       {groceries(5, 10), ""},
                                       {Price{}, ""}}) {
    double before = price.owned();
    EXPECT_EQ(Change().pay(price), missing.empty());
    EXPECT_EQ(price.owned(), missing.empty() ? 0 : before);
    EXPECT_EQ(told(), missing);
  }
}

TEST_F(ChangeTest, givesBackWhatARefusedRequestHasCost) {
  begin();
  online();
  account().Diamond = 100;
  own(5, 3);
  store().AddContentQuota(std::make_shared<ContentQuotaProperty>(
      ContentQuotaProperty{1, static_cast<uint8>(ContentQuotaType::GUILD_SHOP), 1, serverTime(), 2}));
  {
    Change change;
    {
      Change part;  // made by a rule that the outer rule calls
      EXPECT_TRUE(part.pay(groceries(5, 3)));
    }
    EXPECT_TRUE(change.pay(diamonds(40)) && change.use(ContentQuotaType::GUILD_SHOP, 1));
    send(BuyGuildShopItemReqPacket{1}, change.receipt());
  }
  EXPECT_EQ(account().Diamond, 60);
  EXPECT_EQ(player().GetItemCount(5), 0);
  EXPECT_EQ(player().GetQuotaLeft(ContentQuotaType::GUILD_SHOP, 1), 1);
  heard<BuyGuildShopItemReqPacket>();
  int64 gained = store().GetItem(ItemType::ITEM_LOG, 5)->Count;
  say(BuyGuildShopItemFailPacket{});
  EXPECT_TRUE(comes([] { return account().Diamond == 100; }));
  EXPECT_EQ(player().GetItemCount(5), 3);
  EXPECT_EQ(player().GetQuotaLeft(ContentQuotaType::GUILD_SHOP, 1), 2);
  EXPECT_EQ(store().GetItem(ItemType::ITEM_LOG, 5)->Count, gained);  // a returned payment is no gain
}

}  // namespace
