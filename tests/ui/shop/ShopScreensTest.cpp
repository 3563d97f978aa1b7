#include "app/Items.h"
#include "engine/Engine.h"
#include "player/quests/QuestState.h"
#include "server/GameServer.h"
#include "support/Shopper.h"

namespace {

void openShop(RunningGame& game, const std::string& tab) {
  DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::SummonerGreeted] = true;
  PopupManager::Instance->HideAllPopups();
  game->play("tap btnShop; tap " + tab);
}

TEST(ShopScreens, aNewPlayerEarnsHisFirstPackageAndHisFirstVipLevels) {
  RunningGame game("--account new");
  game.arrive();
  emptyMailbox(game);

  // The daily gift waits on the device while the server refuses mails.
  game->server().command("refuse INSERT_MAIL_REQ");
  openShop(game, "SHOP_PACKAGE");
  EXPECT_FALSE(game->find("UIShopPackage/row#5")) << "the others wait for higher leagues";
  game->play("tap UIShopPackage/row/Button_Purchase");
  settle(game);
  EXPECT_EQ(game->text("UIShopPackage/row/Mask/Applied"), "Come back tomorrow");
  EXPECT_EQ(store().GetMailCount(), 0);
  game->server().command("refuse");
  game.restart();
  game.arrive();
  settle(game);
  game->play("tap btnMailbox; tap btnGetAll");
  settle(game);
  EXPECT_EQ(countOf("ITEM_CASH"), 20);

  // The player has 10 Vorn Cash too little for the next package. Three adverts pay more than that.
  openShop(game, "SHOP_PACKAGE");
  game->play("tap UIShopPackage/row#1/Button_Purchase");
  settle(game);
  EXPECT_EQ(countOf("ITEM_CASH"), 20);
  game->tap("SHOP_GOODS");
  for (int64 cash : {24, 28, 32}) {
    game->tap("adsList/row#1/Button_Purchase");
    ASSERT_TRUE(game->comes([&] { return countOf("ITEM_CASH") == cash; }));
  }
  EXPECT_EQ(game->text("adsList/row#1/Text_Value"), "(2/5)");
  EXPECT_EQ(player().getAchievementRepeatCount(AchievementDataId::DAILY_SHOW_ADS), 3);

  // A refused purchase costs nothing, and the button works again.
  game->server().command("refuse VERIFY_GOOGLE_RECEIPT_REQ");
  game->play("tap SHOP_PACKAGE; tap UIShopPackage/row#1/Button_Purchase");
  settle(game);
  EXPECT_EQ(countOf("ITEM_CASH"), 32);
  game->server().command("refuse");
  game->play("wait 0.5; tap UIShopPackage/row#1/Button_Purchase");
  settle(game);
  EXPECT_EQ(countOf("ITEM_CASH"), 2);
  EXPECT_EQ(game->text("UIShopPackage/row#1/Mask/Applied"), "Sold out");

  // Forty points are enough for the second VIP level. The gift of each level is given once.
  game->play(
      "tap SHOP_PASS; tap btnVipLevels; tap btnGetReward; tap vipMenuItemList/level#1; tap btnGetReward");
  player().GiveVipReward(2);
  EXPECT_EQ(countOf("ITEM_CASH"), 2 + 20 + 40);
  game->play("tap vipMenuItemList/level#2; wait 0.1");
  EXPECT_EQ(game->text("vipPointSlider"), "10/90");
  EXPECT_FALSE(game.isOn("btnGetReward"));

  // The shop for materials takes Vorn Points or diamonds. It doesn't list the free draw, which is a reward
  // for a week's attendance.
  openShop(game, "SHOP_MILEAGE");
  const int64 points = countOf("ITEM_VORN_POINT");
  ASSERT_GE(points, 60);
  game->play("hold UIShopMileage/row/Button_Purchase 1.5");
  EXPECT_EQ(countOf("ITEM_VORN_POINT"), points - 30) << "one press buys once";
  game->play("give DIAMOND 5000; hold UIShopMileage/row#8/Button_Purchase 1.5");
  EXPECT_EQ(countOf("ITEM_BLOOD_SOTNE"), 1);
  EXPECT_FALSE(
      game->find(formatText("UIShopMileage/row#{0}", tables().GetShopDatas(ShopType::SHOP_RUBY).size() - 1)));

  // A quest that asks for a draw leads to the draws, whatever was open last.
  game->play("back");
  Player::OnTutorialQuestShortcut(TutorialQuestType::DRAW_SKILL);
  EXPECT_TRUE(game->find("UIShopDraw"));
}

TEST(ShopScreens, limitsAndPassesRunOutOnTheServersTime) {
  RunningGame game("--account mid");  // on a Saturday at noon
  game.arrive();
  emptyMailbox(game);
  const IapData weekly = *tables().GetIapData("GROWING_PACKAGE_401");
  for (int times = 0; times < 4; ++times) {
    player().BuyIapProdcutByCash(weekly.ProductId);
    settle(game);
  }
  EXPECT_EQ(timesBought(weekly), 3);

  openShop(game, "SHOP_PASS");
  const double gold = player().AbilityOpt().GoldRewardUp;
  game->tap("UIShopPass/row#1/Button_Purchase");
  settle(game);
  EXPECT_GT(player().AbilityOpt().GoldRewardUp, gold) << "the fever";
  game->tap("UIShopPass/row/Button_Purchase");
  emptyMailbox(game);
  game->wait(2);
  EXPECT_EQ(game->text("UIShopPass/row/Mask/Applied"), "Diamond Pass:\n29 d 23 h left");

  auto passMails = [] {
    return std::ranges::count_if(store().GetAllMail(),
                                 [](auto& mail) { return mail->Title.str().starts_with("Diamond Pass"); });
  };
  game->play("away 25; wait 11");
  settle(game);
  EXPECT_EQ(passMails(), 1);
  EXPECT_FALSE(player().premiumBuffOn);
  EXPECT_FALSE(game->find("UIShopPass/row#1/Mask"));
  EXPECT_TRUE(isSoldOut(weekly));

  game.restartAfter(30 * 24);
  game.arrive();
  settle(game);
  EXPECT_EQ(passMails(), 0);
  EXPECT_EQ(timesBought(weekly), 0);
  EXPECT_FALSE(isSoldOut(*tables().GetIapData("VIP_101")));
}

// Otherwise what is bought now would still count with the last week's purchases, until the end of this week.
TEST(ShopScreens, aWeeksLimitEndsRightAtMidnight) {
  RunningGame game("--account mid");  // on a Saturday at noon
  game.restartAfter(7 * 24 - 12.03);
  game.arrive();
  const IapData weekly = *tables().GetIapData("GROWING_PACKAGE_401");
  const DateTime saturday = serverTime().date().addDays(1);
  for (int day = 0; day < 2; ++day) {
    player().BuyIapProdcutByCash(weekly.ProductId);
    settle(game);
    EXPECT_EQ(timesBought(weekly), 1);
    game->wait(saturday.secondsSince(serverTime()) + 0.1);
  }
}

TEST(ShopScreens, aPassOpensItsSecondTrackAndThenTheNextPass) {
  RunningGame game("--account mid");
  game.arrive();
  game->play("tap btnPassPackage; tap PASS_LEVEL; wait 0.1");
  EXPECT_FALSE(game.isOn("rewardList/row/Button_PaidReward"));
  EXPECT_FALSE(game->find("subMenuList/entry#1"));
  game->play("tap rewardList/row/Button_FreeReward; wait 0.1");
  EXPECT_TRUE(game->find("rewardList/row/Button_FreeReward/GetReward"));
  EXPECT_TRUE(game.isOn("rewardList/row#1/Button_FreeReward"));

  game->play("tap btnAllReceived; wait 0.1");
  EXPECT_TRUE(game->find("subMenuList/entry#1"));
  EXPECT_TRUE(isReached(31002)) << "the paid track waits";
  EXPECT_FALSE(game.isOn("btnAllReceived"));

  const int64 cash = countOf("ITEM_CASH");
  game->tap("btnIapPurchase");
  settle(game);
  EXPECT_EQ(countOf("ITEM_CASH"), cash - 100);
  EXPECT_EQ(game->text("totalRewardText"), "11,000 diamonds in all");
  const int64 diamonds = account().Diamond;
  game->find("btnAllReceived")->get<Button>()->click();
  EXPECT_EQ(account().Diamond, diamonds + 11'000);
}

TEST(ShopScreens, thePassesOpenWhereARewardWaits) {
  RunningGame game("--account mid");
  game.arrive();
  game->play("tap btnPassPackage");
  // First another tab has a reward, and then also the next pass of the same tab.
  for (const std::string tab : {"PASS_NORMAL", "PASS_LEVEL"}) {
    game->play("tap " + tab + "; wait 0.1; tap btnAllReceived; wait 0.1");
    EXPECT_FALSE(game.isOn("btnAllReceived"));
    game->play("back; tap btnPassPackage; wait 0.1");
    EXPECT_TRUE(game.isOn("btnAllReceived")) << tab;
  }
  // The chosen pass stays open if it has a reward itself.
  game->play("tap PASS_DRAW_EQUIPMENT; wait 0.1; tap entry#2; back; tap btnPassPackage; wait 0.1");
  EXPECT_TRUE(game->find("entry#2/On"));
}

// Opens both offers of the second league for 25 hours, and gives the player enough to buy them.
void openLeagueOffers(RunningGame& game) {
  game.arrive();
  game->give("ITEM_CASH", 1000);
  const LeagueData& second = *tables().GetLeague(60);
  for (int32 id : {second.PackageId1, second.PackageId2})
    player().UpdateItem(ItemType::LEAGUE_PACKAGE, id, 1, 25 * 60);
}

TEST(ShopScreens, offersOfALeagueCountDownAndGo) {
  RunningGame game("--account new");
  openLeagueOffers(game);
  const double gold = player().AbilityOpt().GoldRewardUp;

  game->play("open LimitedPackagePopup; wait 0.1");
  EXPECT_TRUE(game->text("detail/Desc").starts_with("2,000 diamonds, 40 refining stones, 160 wild essence"));
  game->play("tap menuItemList/entry#1; wait 0.1");
  EXPECT_EQ(game->text("detail/Title"), "Golden Chalice");
  EXPECT_NE(game->text("detail/Desc").find("24:59:5"), std::string::npos) << game->text("detail/Desc");
  game->tap("detail/Button_Purchase");
  settle(game);
  EXPECT_NEAR(player().AbilityOpt().GoldRewardUp / gold, 1.5, 0.001);
  EXPECT_FALSE(game->find("menuItemList/entry#1"));
  EXPECT_TRUE(game.isOn("detail/Button_Purchase")) << "the other offer comes next";

  game->play("away 25; wait 11");
  EXPECT_FALSE(game->find("menuItemList/entry"));
  EXPECT_FALSE(game.isOn("detail/Button_Purchase"));
  EXPECT_EQ(player().AbilityOpt().GoldRewardUp, gold);
}

TEST(ShopScreens, aDoubleTapBuysOnlyOneOffer) {
  RunningGame game("--account new");
  openLeagueOffers(game);
  game->play("open LeaguePackagePopup; wait 0.1");
  game->play("tap row/Button_Purchase; wait 0.1; tap row/Button_Purchase; wait 1");
  EXPECT_TRUE(game->find("LeaguePackagePopup/row")) << "the other offer is still there";
}

// The shop opens at the tab that was seen last. This one has a button for 30 draws above the shop's own.
TEST(ShopScreens, aDoubleTapOnTheShopButtonDrawsNothing) {
  RunningGame game("--account mid");
  game.arrive();
  openShop(game, "menuList/EQUIPMENT");
  const int64 diamonds = account().Diamond;
  game->play("back; tap btnShop");
  Input& input = PopupManager::Instance->engine().input;
  input.press(input.point());
  input.release(input.point());
  EXPECT_EQ(account().Diamond, diamonds);
}

TEST(ShopScreens, theVornShopSellsCostumesOfAnyLeagueOnce) {
  RunningGame game("--account new");
  game.arrive();
  game->give("ITEM_VORN_POINT", 1000);
  game->play("open VornShopPopup; wait 0.5");
  EXPECT_FALSE(game->find("VORN_SHOP_PACKAGE"));
  game->play("tap VORN_SHOP_COSTUME; wait 0.1");
  const std::string name = game->text("UIVornShopCostumeLeague/row#2/Title");
  EXPECT_FALSE(game->find("UIVornShopCostumeLeague/row#2/Button_InGamePurchase"));
  game->tap("UIVornShopCostumeLeague/row#2/Button_InAppPurchase");
  settle(game);
  EXPECT_LT(countOf("ITEM_VORN_POINT"), 1000);
  EXPECT_NE(game->text("UIVornShopCostumeLeague/row#2/Title"), name);
}

// The screen is only covered for five seconds. After that, the player can use the other button.
TEST(ShopScreens, aCostumeBoughtForDiamondsBeforeTheServerAnswersIsPaidOnce) {
  RunningGame game("--account mid");
  game.arrive();
  game->give("ITEM_VORN_POINT", 10000);
  game->give("DIAMOND", 100000);
  const ShopData& rider = *tables().GetShopDatas(ShopType::SHOP_COSTUME_SPECIAL).first([](auto& row) {
    return !store().GetCostume(CostumeType::COSTUME, row.Reward.DataId);
  });
  const int64 points = countOf("ITEM_VORN_POINT");
  ASSERT_TRUE(player().BuyIapProdcutByVornPoint(
      tables().GetIapDataByDataId(GetMarketType(), rider.IapType, rider.IapId)->ProductId));
  player().BuyShopItem(rider.ShopType, rider.DataId);
  ASSERT_TRUE(store().GetCostume(CostumeType::COSTUME, rider.Reward.DataId));
  settle(game);
  EXPECT_EQ(countOf("ITEM_VORN_POINT"), points);
}

}  // namespace
