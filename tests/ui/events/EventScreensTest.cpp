#include "engine/widgets/Slider.h"
#include "player/ContentsNotification.h"
#include "player/quests/QuestState.h"
#include "records/PrizeNote.h"
#include "records/messages/Lottery.h"
#include "server/GameServer.h"
#include "support/OtherPlayer.h"
#include "support/Shopper.h"

namespace {

void openTab(RunningGame& game, const std::string& tab) {
  game->play("tap subMenuObjList/" + tab + "; wait 0.1");
}

// Taps a button that is already visible. No frame runs meanwhile, in which a monster could drop something.
void press(RunningGame& game, std::string_view button) {
  const Node& node = game->await(button);
  node.engine().input.tap(node);
}

TEST(EventScreens, everyTabTakesItsPriceAndPays) {
  RunningGame game("--account mid");
  game.arrive();
  game->play("tap btnEvent; wait 0.5");
  EXPECT_FALSE(game->find("subMenuObjList/PLAYTIME"));
  EXPECT_FALSE(game->find("EventPopup/CashInfo"));

  int64 coins = countOf("ITEM_EVENT_COIN"), diamonds = account().Diamond;
  press(game, "EventPopupExchange/itemList/row/Button_Purchase");
  EXPECT_EQ(countOf("ITEM_EVENT_COIN"), coins - 50);
  EXPECT_EQ(account().Diamond, diamonds + 500);

  openTab(game, "DRAW");
  coins = countOf("ITEM_EVENT_COIN");
  chance().script({0.9999});
  press(game, "btnDraw");
  EXPECT_EQ(countOf("ITEM_EVENT_COIN"), coins - 20);
  EXPECT_EQ(game->text("EventPopupDraw/row#8/Text_Prob"), "1.00%");
  game->wait(1.2);  // the list was updated meanwhile, and must keep the mark
  EXPECT_TRUE(game->find("EventPopupDraw/row#8/Drawn"));

  openTab(game, "JACKPOT");
  game->await("jackpotSlider").get<Slider>()->setValue(10);
  game->wait(0.1);
  EXPECT_EQ(game->text("jackpotReward"), "2,400");
  diamonds = account().Diamond;
  chance().script({0});
  press(game, "btnDraw");
  EXPECT_EQ(account().Diamond, diamonds + 2400);
  game->play("await JackpotResultPopup; wait 3");

  openTab(game, "MASTERY");
  diamonds = account().Diamond;
  press(game, "btnReward");
  EXPECT_EQ(account().Diamond, diamonds + 3000);
  EXPECT_FALSE(ContentsNotification::Instance->IsContentsAvailable(NotificationType::EVENT_MASTERY));

  // A quest that is completed while the list is open moves to the top.
  openTab(game, "QUEST");
  Change().quest(20004, 100);
  game->wait(0.1);
  game->tap("EventPopupQuest/row/rewardBtn");
  EXPECT_TRUE(isRewarded(20004));

  openTab(game, "PASS");
  player().DoQuest(20111, 4 * 3600);
  game->play("tap subMenuList/entry#1; wait 0.1");
  EXPECT_EQ(game->text("rewardList/row/Name"), "240 minutes");
  EXPECT_TRUE(game.isOn("rewardList/row/Button_FreeReward"));

  openTab(game, "COSTUME");
  game->play("tap btnPurchase; tap ConfirmPanel/btnConfrim; await EventPopupCostume/SoldOut");
  EXPECT_FALSE(game->find("EventPopupCostume/btnPurchase"));
}

TEST(EventScreens, theJackpotPaysAboutAsMuchAsTheExchangeAtEveryRatio) {
  RunningGame game("--account new");
  game->logIn();
  const ShopData& exchange = *tables().GetShopData(ShopType::SHOP_EVENT_ITEM, 1);
  const ShopData& bet = *tables().GetShopData(ShopType::SHOP_EVENT_JACKPOT, 1);
  for (int32 ratio = 1; ratio <= 20; ++ratio) {
    const double expected = bet.Reward.Value * ratio * std::floor(tables().GetEventJackpotRatio(ratio)) / 99;
    EXPECT_NEAR(expected / bet.PriceValue / (exchange.Reward.Value / exchange.PriceValue), 1.15, 0.15)
        << ratio;
  }
}

TEST(EventScreens, aPrizeEntryIsPaidOnlyWhenItCounts) {
  RunningGame game("--account mid");
  game.arrive();
  game->play("tap btnEvent");
  openTab(game, "PRIZE");
  const int64 tickets = countOf("ITEM_PRIZE_TICKET");

  game->server().command("refuse PRIZE_ENTRY_REQ");
  press(game, "btnDraw");
  player().UpdateMoney(0, -account().Diamond);  // spent while the answer is on its way
  settle(game);
  EXPECT_GE(account().Diamond, 0);
  EXPECT_EQ(countOf("ITEM_PRIZE_TICKET"), tickets);
  EXPECT_TRUE(game->text("leftQuota").ends_with("5/5"));

  game->server().command("refuse");
  game->tap("btnDraw");
  settle(game);
  EXPECT_EQ(countOf("ITEM_PRIZE_TICKET"), tickets - 1);
  EXPECT_GE(account().Diamond, 100);
  EXPECT_NE(game->text("drawNumber"), "000");

  const int32 day = player().EventPrizeInfo.PrizeDay;
  const EventPrizeData costume = *tables().GetEventPrizeData(day, 1);
  received<PrizeEntryResPacket>()({7, 1});
  EXPECT_TRUE(store().GetCostume(CostumeType::COSTUME, costume.Reward.DataId));
  const int64 diamonds = account().Diamond;
  received<PrizeEntryResPacket>()({7, 1});
  EXPECT_EQ(account().Diamond, diamonds + 100 + costume.AlternativeReward) << "he has it already";

  game->away(24);
  EXPECT_TRUE(game->comes([&] { return player().EventPrizeInfo.PrizeDay == day + 1; }, 600));
}

// The prize is a mail that the test writes, because a real win could take too long. The server's test shows
// that wins are mailed.
TEST(EventScreens, aWonPrizeComesOnceWhetherItsAnswerIsHeardOrLost) {
  RunningGame game("--account mid");
  game.arrive();
  emptyMailbox(game);
  const int32 day = player().EventPrizeInfo.PrizeDay;
  const EventPrizeData costume = *tables().GetEventPrizeData(day, 1);
  auto putPrize = [&] {
    PostOffice::Instance->post({.UserNo = player().UserNo(),
                                .Title = "Prize",
                                .Content = PrizeNote{day, 1}.text(),
                                .AttachItemType = costume.Reward.ItemType,
                                .AttachItemId = costume.Reward.DataId,
                                .Value = 1,
                                .ReceiveTime = serverTime(),
                                .ExpiredTime = serverTime().addDays(7)});
    settle(game);
  };

  // A player who owns the costume gets diamonds instead. Their number shows how often the prize has come.
  player().GiveReward(costume.Reward);
  putPrize();
  const int64 before = account().Diamond;
  received<PrizeEntryResPacket>()({7, 1});
  settle(game);
  EXPECT_EQ((account().Diamond - before) / costume.AlternativeReward, 1);
  EXPECT_EQ(store().GetMailCount(), 0);

  // The player opens the mail with the prize a day later. By then, other prizes are drawn, and the player
  // already owns the costume.
  putPrize();
  game.restartAfter(24);
  game.arrive();
  ASSERT_NE(player().EventPrizeInfo.PrizeDay, day);
  const double others = inMailbox(ItemType::DIAMOND);
  const int64 diamonds = account().Diamond;
  emptyMailbox(game);
  const int64 dropped = account().Diamond - diamonds - whole(others) - costume.AlternativeReward;
  EXPECT_GE(dropped, 0);  // the hunt pays meanwhile
  EXPECT_LT(dropped, costume.AlternativeReward / 10);
}

TEST(EventScreens, closingTheHubAsksForARatingTwiceAtMost) {
  RunningGame game("--account new --address storePage=https://store.example");
  game.arrive();
  ClientStoredData& saved = DataGame::Instance->clientStoredData;
  saved.ReviewShowingCount = 1;
  const std::pair<int32, bool> closings[] = {
      {99, false}, {100, true}, {199, false}, {200, true}, {300, false}};
  for (const auto& [stage, asks] : closings) {
    game->reachStage(stage);
    game->play("arrive; tap btnEvent; wait 0.5; back; wait 0.5");
    EXPECT_EQ(PopupManager::Instance->IsPopupOpen("RatingPopup"), asks) << stage;
  }

  saved.ReviewShowingCount = 2;
  saved.ReviewOk = true;
  game->play("tap btnEvent; wait 0.5; back; wait 0.5");
  EXPECT_FALSE(PopupManager::Instance->IsPopupOpen("RatingPopup")) << "he has been to the store";
}

TEST(EventScreens, rulesChooseTheTabsAndEndTheEvent) {
  RunningGame game("--account new");
  game->server().command("rule ENABLE_EVENT_JACKPOT_OR_PLAYTIME 2");
  game->server().command("rule DAY_EVENT_END 260314");  // today
  game.arrive();
  game->give("ITEM_CASH", 200);
  game->play("tap btnEvent");
  EXPECT_EQ(game->text("eventDate"), "Until 14/3");
  openTab(game, "PACKAGE");
  game->play("tap EventPopupPackage/row#1/Button_Purchase; tap EventPopupPackage/row/Button_Purchase");
  openTab(game, "PASS");
  game->tap("btnIapPurchase");
  settle(game);
  EXPECT_EQ(countOf("ITEM_CASH"), 200);
  EXPECT_EQ(inMailbox(ItemType::GROCERY, groceries("ITEM_EVENT_COIN", 0).itemId), 10) << "the gift goes on";

  EXPECT_FALSE(game->find("subMenuObjList/JACKPOT"));
  openTab(game, "PLAYTIME");
  EXPECT_EQ(game->text("dayText"), "Day 1");
  game->play("away 24; wait 11");
  EXPECT_EQ(game->text("dayText"), "Day 2");
  EXPECT_EQ(game->text("EventPopupPlayTime/row#27/completedText"), "Missed");
  player().DoQuest(20302, 3595);
  game->wait(6);
  game->tap("EventPopupPlayTime/row/rewardBtn");
  EXPECT_TRUE(isRewarded(20302));
}

TEST(EventScreens, theSecondSeasonBeginsAtItsFirstDayWithGamesOfItsOwn) {
  RunningGame game("--account new");
  game.arrive();
  player().DoQuest(20001, 3600);
  player().DoQuest(20002, 30);
  game.restartAfter(28 * 24);
  game.arrive();
  EXPECT_FALSE(hasEventEnded());
  EXPECT_EQ(inMailbox(ItemType::GROCERY, groceries("ITEM_EVENT_COIN", 0).itemId), 60) << "he hadn't taken it";
  EXPECT_EQ(player().getAchievementRepeatCount(AchievementDataId::EVENT_DRAW_WEAPON_1), 0);

  game->play("tap btnEvent; wait 0.5");
  EXPECT_FALSE(game->find("subMenuObjList/JACKPOT"));
  openTab(game, "PLAYTIME");
  EXPECT_EQ(game->text("dayText"), "Day 1");

  game->play("back; away 672");
  EXPECT_TRUE(happens(game, [] { return !hasEventEnded(); })) << "the next one, though the game stays open";
}

}  // namespace
