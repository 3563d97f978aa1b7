// Buys the products and goods of the design tables, also if the connection breaks or the game ends during a
// purchase.
#include <set>

#include "net/BinaryLog.h"
#include "server/GameServer.h"
#include "support/Program.h"
#include "support/Shopper.h"
#include "support/Waiting.h"
#include "ui/shop/ProductCard.h"

using enum IapType;

namespace {

constexpr double plenty = 1e7;

// A moment at which a purchase can be interrupted. `until` is a step of a script that waits for this moment.
struct Step {
  const char* until;
  bool paid;  // whether the player has paid by then
};
constexpr Step purchaseRoute[] = {{"sent GET_DEVELOPER_PAYLOAD_REQ", false},
                                  {"sent VERIFY_GOOGLE_RECEIPT_REQ", false},
                                  {"answered VERIFY_GOOGLE_RECEIPT_REQ", true},
                                  {"sent INSERT_MAIL_REQ", true},
                                  {"answered INSERT_MAIL_REQ", true}};
constexpr const char* claimRoute[] = {"wait 0", "sent RECEIVE_MAIL_ITEM_REQ",
                                      "answered RECEIVE_MAIL_ITEM_REQ"};

std::vector<RewardData> summed(const std::vector<RewardData>& rewards, int times = 1) {
  std::vector<RewardData> sums;
  for (const RewardData& reward : rewards)
    addReward(sums, {reward.ItemType, reward.DataId, reward.Value * times});
  return sums;
}

void expectMailed(const std::vector<RewardData>& promised) {
  std::set<std::pair<ItemType, int32>> kinds;
  for (const auto& mail : store().GetAllMail()) kinds.emplace(mail->AttachItemType, mail->AttachItemId);
  EXPECT_EQ(kinds.size(), promised.size());
  for (const RewardData& reward : promised)
    EXPECT_EQ(inMailbox(reward.ItemType, reward.DataId), reward.Value);
}

void buy(const IapData& product, IapPurchaseType currency) {
  if (isGift(product))
    claimGift(product);
  else if (currency == IapPurchaseType::CASH)
    player().BuyIapProdcutByCash(product.ProductId);
  else
    player().BuyIapProdcutByVornPoint(product.ProductId);
}

void cut(RunningGame& game, const std::string& account) {
  bool lost = false;
  Subscription hear = NetworkManager::ConnectionLostEvent.subscribe([&] { lost = true; });
  game->server().command("cut " + account);
  ASSERT_TRUE(game->comes([&] { return lost; }, 600));
}

void checkProduct(RunningGame& game, const IapData& product, IapPurchaseType currency) {
  SCOPED_TRACE(product.ProductId);
  if (product.IapType == IAP_LEAGUE_PACKAGE)
    player().UpdateItem(ItemType::LEAGUE_PACKAGE, product.DataId, 1, 60);
  const OfferCard::Offer card = offerOf(product);
  if (product.IapType != IAP_DIAMOND) EXPECT_NE(card.desc, product.DescAlias);
  const Price price = player().GetProductPrice(product, currency);
  const double money = price.owned();
  const int32 vipPoints = player().GetVipPoint();
  const bool doubled = product.IapType == IAP_DIAMOND && isDoubled(product);
  const int64 bonus = product.IapType == IAP_DIAMOND ? bonusDiamonds(product) : 0;
  const int32 bought = timesBought(product);

  buy(product, currency);
  buy(product, currency);          // a double tap
  constexpr int32 stepsOfAll = 3;  // the later steps need a product that sends mails
  if (!isGift(product)) game->play(purchaseRoute[product.DataId % stepsOfAll].until);
  cut(game, "new");
  settle(game);
  if (timesBought(product) == bought) buy(product, currency);
  settle(game);
  EXPECT_EQ(price.owned(), money - price.amount);
  EXPECT_EQ(timesBought(product), bought + 1);
  EXPECT_EQ(player().GetVipPoint(), vipPoints + product.ExtraRuby);

  if (product.IapType == IAP_COSTUME) {
    EXPECT_TRUE(store().GetCostume(CostumeType::COSTUME, card.contents.at(0).DataId));
    EXPECT_FALSE(player().BuyIapProdcutByCash(product.ProductId));
  } else {
    std::vector<RewardData> promised = card.contents;
    if (bonus > 0) promised.push_back({ItemType::DIAMOND, 0, static_cast<double>(bonus)});
    expectMailed(summed(promised, doubled || product.IsOnePlus ? 2 : 1));
  }
  if (store().GetMailCount() > 0) emptyMailbox(game);
}

TEST(Catalogue, everyProductIsPaidOnceAndArrivesOnce) {
  RunningGame game("--account new");
  game.arrive();
  game->reachStage(tables().MaxStageNo() - 1);
  game->give("ITEM_CASH", plenty);
  game->give("ITEM_VORN_POINT", plenty);
  emptyMailbox(game);

  for (auto [kind, name] : members<IapType>()) {
    if (kind == IAP_ADS || kind == IAP_EVENT_ADS) continue;
    for (const IapData& product : productsOf(kind))
      checkProduct(game, product,
                   kind == IAP_GROWING_PACKAGE_VORN ? IapPurchaseType::VORN_POINT : IapPurchaseType::CASH);
  }
  for (const IapData& product : productsOf(IAP_DIAMOND))
    checkProduct(game, product, IapPurchaseType::VORN_POINT);
  EXPECT_TRUE(player().AdsRemoved());
  for (const ShopType shop : {ShopType::SHOP_COSTUME, ShopType::SHOP_COSTUME_SPECIAL})
    for (const ShopData& row : tables().GetShopDatas(shop))
      EXPECT_TRUE(store().GetCostume(CostumeType::COSTUME, row.Reward.DataId)) << row.DataId;

  // Products with a limit for each day, week or month are for sale again a month later.
  game->play("away 744; wait 1");
  for (auto [kind, name] : members<IapType>())
    for (const IapData& product : productsOf(kind))
      if (const PackageData* package = tables().GetPackageData(product.DataId);
          package && package->ChargingIntervalType > ChargingIntervalType::CHARGING_INTERVAL_PERMENANT)
        EXPECT_EQ(timesBought(product), 0) << product.ProductId;
}

double weapons() {
  double count = 0;
  for (const EquipmentData& piece : tables().GetEquipmentData(EquipmentType::MAIN_WEAPON))
    if (auto own = store().GetEquipment(piece.EquipmentType, piece.CreatureType, piece.Id))
      count += own->Count;
  return count;
}

double owned(const RewardData& reward) {
  switch (reward.ItemType) {
    case ItemType::COSTUME:
      return store().GetCostume(CostumeType::COSTUME, reward.DataId) != nullptr;
    case ItemType::COSTUME_FRAME:
      return store().GetCostume(CostumeType::COSTUME_FRAME, reward.DataId) != nullptr;
    case ItemType::PASSIVE_SKILL: {
      auto skill = store().GetSkill(SkillType::PASSIVE, CreatureType::KNIGHT, reward.DataId);
      return skill ? skill->Count : 0;
    }
    case ItemType::RANDOM_BOX:
      return weapons();
    default:
      return Price{reward.ItemType, reward.DataId}.owned();
  }
}

TEST(Catalogue, everyRowOfTheShopsAndEveryAdvertGivesWhatItNames) {
  using enum ShopType;
  RunningGame game("--account new");
  game.arrive();
  game->reachStage(tables().MaxStageNo() - 1);
  player().SetAutoSynthesis(false);
  player().SetAutoEnhancement(false);
  for (const char* money :
       {"DIAMOND", "ITEM_VORN_POINT", "ITEM_EVENT_COIN", "ITEM_KARMA_STONE", "ITEM_ADVANCED_SOUL_POWDER"})
    game->give(money, plenty);

  for (ShopType shop : {SHOP_RUBY, SHOP_EVENT_ITEM, SHOP_COSTUME, SHOP_COSTUME_SPECIAL, SHOP_COSTUME_EVENT,
                        SHOP_COSTUME_FRAME, SHOP_PASSIVE_SKILL})
    for (const ShopData& row : tables().GetShopDatas(shop)) {
      const Price price = player().GetShopPrice(row);
      if (price.isFree()) continue;
      SCOPED_TRACE(nameOf(shop) + " " + std::to_string(row.DataId));
      const int32 limit = std::max(player().GetQuotaLeft(row.ContentQuotaType, row.ContentQuotaSubType), 1);
      const double money = price.owned(), before = owned(row.Reward);
      const bool endless = row.ContentQuotaType == ContentQuotaType::NONE &&
                           (row.Reward.ItemType == ItemType::GROCERY ||
                            row.Reward.ItemType == ItemType::DIAMOND || shop == SHOP_PASSIVE_SKILL);
      for (int32 times = endless ? limit : limit + 1; times > 0; --times)
        player().BuyShopItem(shop, row.DataId);
      EXPECT_EQ(price.owned(), money - price.amount * limit);
      EXPECT_EQ(owned(row.Reward), before + row.Reward.Value * limit);
    }

  for (auto [kind, quota] : {std::pair{IAP_ADS, ContentQuotaType::ADS_ITEM},
                             std::pair{IAP_EVENT_ADS, ContentQuotaType::ADS_EVENT_ITEM}})
    for (int32 place = 1; const IapData& product : productsOf(kind)) {
      const RewardData reward = contentsOf(product).at(0);
      const double before = owned(reward);
      player().GetAdsReward(kind, quota, place++);
      EXPECT_EQ(owned(reward), before + reward.Value) << product.ProductId;
    }
}

TEST(Catalogue, aPurchaseSurvivesACutAndARestartAtEachStep) {
  constexpr int32 soulStones = 4;
  constexpr const char* product = "GROWING_PACKAGE_405";
  RunningGame game("--account mid");
  game.arrive();
  const double amount = contentsOf(*tables().GetIapData(product)).at(1).Value;

  for (const bool restart : {false, true}) {
    auto interrupt = [&](const char* until) {
      game->play(until);
      if (restart) {
        game.restart();
        game->logIn();
      } else {
        cut(game, "mid");
      }
      settle(game);
    };
    for (const auto [until, paid] : purchaseRoute) {
      SCOPED_TRACE(formatText("{0} when {1}", restart ? "restart" : "cut", until));
      store().RemoveItem(ItemType::IAP, tables().GetIapData(product)->DataId);
      const int64 cash = countOf("ITEM_CASH");
      const double waiting = inMailbox(ItemType::GROCERY, soulStones);
      ASSERT_TRUE(player().BuyIapProdcutByCash(product));
      interrupt(until);
      const int64 spent = cash - countOf("ITEM_CASH");
      EXPECT_EQ(spent, paid || spent ? tables().GetIapData(product)->CashPrice : 0);
      EXPECT_EQ(inMailbox(ItemType::GROCERY, soulStones), waiting + (spent ? amount : 0));
      EXPECT_FALSE(IAPManager::Instance->isBusy());
    }
    // The mail contains Vorn Cash, because monsters don't drop it. So the sum is exact.
    for (const char* until : claimRoute) {
      emptyMailbox(game);
      player().InsertMail("Change", ItemType::GROCERY, groceries("ITEM_CASH", 0).itemId, 7);
      settle(game);
      const int64 cash = countOf("ITEM_CASH");
      PostOffice::Instance->claim(store().GetAllMail());
      interrupt(until);
      EXPECT_EQ(countOf("ITEM_CASH"), cash + 7) << until;
      EXPECT_EQ(store().GetMailCount(), 0) << until;
    }
  }
}

// Plays the steps in the real program with this game's files, and kills the program after the step `until`.
// Then starts this game again.
void killAfter(RunningGame& game, const std::string& steps, const std::string& until) {
  game.leave();
  {
    const std::string play = "arrive; " + steps + "; " + until;
    Program program({"--headless", "--fast", "--language", "en", "--ports", "0,0,0", "--seed", "1",
                     "--account", "mid", "--data", game.folder, "--play", play + "; freeze"});
    std::string said;
    ASSERT_TRUE(eventually([&] {
      while (auto line = program.line()) said += *line + "\n";
      return program.hasStopped();
    }));
    ASSERT_FALSE(program.exitCode()) << said;
  }
  game.restart();
  game->logIn();
  settle(game);
}

TEST(Catalogue, aPurchaseSurvivesAKillAtEachStep) {
  RunningGame game("--account mid");
  game.arrive();
  DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::SummonerGreeted] = true;
  DataGame::Instance->SaveClientStoredData();
  emptyMailbox(game);
  const IapData product = productsOf(IAP_DIAMOND)[0];

  for (const auto [until, paid] : purchaseRoute) {
    SCOPED_TRACE(until);
    const int64 cash = countOf("ITEM_CASH");
    const double waiting = inMailbox(ItemType::DIAMOND);
    const auto promised =
        static_cast<double>((product.Value + bonusDiamonds(product)) * (isDoubled(product) ? 2 : 1));
    killAfter(game, "tap btnShop; tap SHOP_GOODS; tap UIShopGoods/itemList/row/Button_Purchase", until);
    const int64 spent = cash - countOf("ITEM_CASH");
    EXPECT_EQ(spent, paid ? product.CashPrice : 0);
    EXPECT_EQ(inMailbox(ItemType::DIAMOND), waiting + (paid ? promised : 0));
  }

  const int32 cashId = groceries("ITEM_CASH", 0).itemId;
  for (const char* until : claimRoute) {
    emptyMailbox(game);
    player().InsertMail("Change", ItemType::GROCERY, cashId, 7);
    settle(game);
    const int64 cash = countOf("ITEM_CASH");
    killAfter(game, "tap btnMailbox; tap btnGetAll", until);
    EXPECT_EQ(countOf("ITEM_CASH"), cash + 7) << until;
    EXPECT_EQ(inMailbox(ItemType::GROCERY, cashId), 0) << until;
  }
}

TEST(Catalogue, aRestoredCopyIsNotPaidAgainWhatItWasAboutToClaim) {
  RunningGame game("--account mid");
  game.arrive();
  emptyMailbox(game);
  player().InsertMail("Change", ItemType::GROCERY, groceries("ITEM_CASH", 0).itemId, 7);
  settle(game);
  const int64 cash = countOf("ITEM_CASH");
  const auto device = game.folder / "as-mid", copy = game.folder / "copy";
  PostOffice::Instance->claim(store().GetAllMail());
  BinaryLog::Instance->SaveNow();
  BinaryLog::Instance->snapshots().AwaitPlaces();
  std::filesystem::copy(device, copy, std::filesystem::copy_options::recursive);
  settle(game);
  ASSERT_EQ(countOf("ITEM_CASH"), cash + 7);

  game.leave();
  std::filesystem::remove_all(device);
  std::filesystem::rename(copy, device);
  game.restart();
  game->logIn();
  settle(game);
  EXPECT_EQ(countOf("ITEM_CASH"), cash + 7);
  EXPECT_EQ(store().GetMailCount(), 0);
}

}  // namespace
