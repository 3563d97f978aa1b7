#include "player/shop/PlayerShop.h"

#include "app/FirebaseCrashInit.h"
#include "net/ClientLogging.h"
#include "player/PlayerAccess.h"
#include "player/account/Superfluous.h"
#include "player/shop/IAPManager.h"
#include "player/shop/Products.h"
#include "player/shop/Summons.h"
#include "tables/CommonData.h"

namespace {

// Takes the price of a row. If the row limits purchases, the limit only counts for prices in materials.
bool payRow(Change& change, const ShopData& shop) {
  Price price = player().GetShopPrice(shop);
  if (price.currency == ItemType::NONE && shop.ShopType != ShopType::SHOP_RANDOMBOX) return false;
  bool limited = price.currency == ItemType::GROCERY && shop.ContentQuotaType != ContentQuotaType::NONE;
  if (limited && price.canPay()) {
    if (!change.use(shop.ContentQuotaType, shop.ContentQuotaSubType)) return false;
    auditUse(shop.ContentQuotaType, shop.ContentQuotaSubType,
             formatText("UQ, BYS, cur:{0}, shopType:{1}, shopId:{2}",
                        player().GetQuotaLeft(shop.ContentQuotaType, shop.ContentQuotaSubType), shop.ShopType,
                        shop.DataId));
  }
  if (!change.pay(price)) return false;
  if (price.currency == ItemType::DIAMOND)
    auditSpent(shop.PriceValue,
               formatText("CD, BYS, val:{0}, cur:{1}, shoptype:{2}, shopId:{3}", -shop.PriceValue,
                          account().Diamond, static_cast<int32>(shop.ShopType), shop.DataId));
  return true;
}

// Whether the shop can sell this thing and the player can use it.
bool canSell(const ShopData& shop) {
  switch (shop.Reward.ItemType) {
    case ItemType::RANDOM_BOX: {
      DrawType draw = tables().GetRandomBoxData(shop.Reward.DataId).DrawType;
      return player().IsAvailableEquipemntDraw(draw) && player().IsAvailableAccessoryDraw(draw);
    }
    case ItemType::COSTUME:
    case ItemType::COSTUME_FRAME:
      return !isSuperfluous(shop.Reward);
    case ItemType::DIAMOND:
    case ItemType::GROCERY:
    case ItemType::PASSIVE_SKILL:
      return true;
    default:
      return false;
  }
}

void sell(Change& change, const ShopData& shop, int32 times) {
  RewardData reward = shop.Reward;
  switch (reward.ItemType) {
    case ItemType::DIAMOND:
      reward.Value *= times;
      player().GiveReward(reward);
      ClientLogging::Send(formatText("AD, BYS, val:{0}, cur:{1}, shoptype:{2}, shopId:{3}, ev:{4}",
                                     reward.Value, account().Diamond, shop.ShopType, shop.DataId, times),
                          ClientLoggingType::AD_Buy_Shop_Item, static_cast<int64>(shop.ShopType), shop.DataId,
                          whole(reward.Value), times);
      return player().ShowItemAcquisitionNotification(reward);
    case ItemType::GROCERY:
      reward.Value *= times;
      player().GiveReward(reward);
      audit("AG, BYS, dataId:{0}, val:{1}, cul:{2}, shoptype:{3}, shopId:{4}, ev:{5}", reward.DataId,
            reward.Value, player().GetItemCount(reward.DataId), shop.ShopType, shop.DataId, times);
      return player().ShowItemAcquisitionNotification(reward);
    case ItemType::RANDOM_BOX:
      if (auto drawn = player().DrawEquipment(shop.ShopType, shop.DataId); drawn && !drawn->empty()) {
        const auto& [piece, count] = bestOf(*drawn);
        change.raise(Player::OnItemPurchased, ItemType::EQUIPMENT, piece->Id, count, false);
      }
      return;
    case ItemType::PASSIVE_SKILL:
      player().GiveReward(reward);
      change.quest(AchievementDataId::TUTORIAL_SSS_BUY_PASSIVE_SKILL)
          .raise(Player::OnSkillChanged, reward.DataId);
      return;
    default:
      player().GiveReward(reward);
  }
}

constexpr const char* currencyKey(IapPurchaseType currency) {
  return currency == IapPurchaseType::CASH ? "ITEM_CASH" : "ITEM_VORN_POINT";
}

bool canPayProduct(const Price& price, IapPurchaseType currency) {
  // Even a free product needs an item record of its currency.
  if (store().GetItem(price.currency, price.itemId) && price.canPay()) return true;
  toast(currency == IapPurchaseType::CASH ? "TEXT_NOTIFICATION_NOT_ENOUGH_CASH"
                                          : "TEXT_NOTIFICATION_NOT_ENOUGH_VORN_POINT");
  return false;
}

bool buyProduct(const std::string& productId, IapPurchaseType currency) {
  const IapData* product = tables().GetIapData(productId);
  if (!product || isSoldOut(*product) || !isOffered(*product) || IAPManager::Instance->isBusy()) return false;
  const bool ofEvent =
      product->IapType == IapType::IAP_EVENT_PACKAGE || product->IapType == IapType::IAP_EVENT_PASS_PACKAGE;
  if (ofEvent && hasEventEnded()) {
    toast("TEXT_EVENT_ENDED_NO_PURCHASE");
    return false;
  }
  if (!canPayProduct(player().GetProductPrice(*product, currency), currency)) return false;
  IAPManager::Instance->PurchaseRequest(productId, currency);
  return true;
}

bool payProduct(const std::string& productId, IapPurchaseType currency, std::string_view line) {
  const IapData* product = tables().GetIapData(productId);
  // The player may have bought the same costume for another currency before the server answered.
  if (!product || isSoldOut(*product)) return false;
  Price price = player().GetProductPrice(*product, currency);
  if (!canPayProduct(price, currency)) return false;
  Change change;
  double before = price.owned();
  change.pay(price);
  audit(line, price.itemId, -price.amount, price.owned(), productId, before);
  return true;
}

}  // namespace

Price PlayerShop::GetShopPrice(const ShopData& shop) const {
  bool isMoney = shop.PriceType == ItemType::GOLD || shop.PriceType == ItemType::DIAMOND ||
                 shop.PriceType == ItemType::GROCERY;
  if (!isMoney) return {};
  return {shop.PriceType, shop.PriceType == ItemType::GROCERY ? shop.PriceDataId : 0,
          static_cast<double>(shop.PriceValue)};
}

void PlayerShop::BuyShopItem(ShopType shopType, int32 shopId) {
  const ShopData* shop = tables().GetShopData(shopType, shopId);
  Change change;
  if (!shop || !canSell(*shop) || !payRow(change, *shop)) return;
  bool onePlus = shopType == ShopType::SHOP_EVENT_ITEM && isSwitchedOn("ENABLE_EVENT_EXCHANGE_ONE_PLUS");
  sell(change, *shop, onePlus ? 2 : 1);
  if (shopType != ShopType::SHOP_RANDOMBOX) toast("TEXT_PURCHASE_SUCCESS");
}

Price PlayerShop::GetProductPrice(const IapData& product, IapPurchaseType currency) const {
  return groceries(currencyKey(currency), currency == IapPurchaseType::CASH
                                              ? product.CashPrice
                                              : whole(static_cast<double>(product.PriceKR) * 0.1));
}

bool PlayerShop::BuyIapProdcutByCash(const std::string& productId) {
  return buyProduct(productId, IapPurchaseType::CASH);
}
bool PlayerShop::BuyIapProdcutByVornPoint(const std::string& productId) {
  return buyProduct(productId, IapPurchaseType::VORN_POINT);
}
bool PlayerShop::ProcessCashProduct(const std::string& productId) {
  return payProduct(productId, IapPurchaseType::CASH,
                    "CG, BIPC, id:{0}, val:{1}, cur:{2}, productId:{3}, bef:{4}");
}
bool PlayerShop::ProcessVornPointProduct(const std::string& productId) {
  return payProduct(productId, IapPurchaseType::VORN_POINT,
                    "CG, BIPVP, id:{0}, val:{1}, cur:{2}, productId:{3}, bef:{4}");
}

void PlayerShop::FinishPurchase(bool success, const std::string& productId, IapPurchaseType purchaseType) {
  const IapData* product = success ? tables().GetIapData(productId) : nullptr;
  if (!product) return;
  deliver(*product);
  if (purchaseType == IapPurchaseType::IN_APP)
    FirebaseEvent::FireBaseEventLog(formatText("product{0}", product->DataId));
}
