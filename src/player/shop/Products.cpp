#include "player/shop/Products.h"

#include "app/Items.h"
#include "player/Rules.h"
#include "tables/CommonData.h"

using enum IapType;

TableRows<IapData> productsOf(IapType type) { return tables().GetIapDatas(GetMarketType(), type); }

int32 timesBought(const IapData& product) {
  auto bought = store().GetItem(ItemType::IAP, product.DataId);
  return bought ? static_cast<int32>(bought->Count) : 0;
}

bool isSoldOut(const IapData& product) {
  const PackageData* package = tables().GetPackageData(product.DataId);
  switch (product.IapType) {
    case IAP_DIAMOND:
      return false;
    case IAP_COSTUME:
      return package && !package->RewardList.empty() &&
             store().GetCostume(CostumeType::COSTUME, package->RewardList.front().DataId);
    case IAP_VIP:
    case IAP_REMOVE_ADS:
    case IAP_DAILY_FREE_PACKAGE:
    case IAP_EVENT_DAILY_FREE_PACKAGE:
    case IAP_PASS_PACKAGE:
    case IAP_EVENT_PASS_PACKAGE:
      return timesBought(product) > 0;
    default:
      return package && timesBought(product) >= package->PurchaseLimit;
  }
}

bool isGift(const IapData& product) {
  return product.IapType == IAP_DAILY_FREE_PACKAGE || product.IapType == IAP_EVENT_DAILY_FREE_PACKAGE ||
         (product.IapType == IAP_VIP && product.FreeLeagueId > 0);
}

void claimGift(const IapData& product) {
  if (isGift(product) && !isSoldOut(product))
    player().FinishPurchase(true, product.ProductId, IapPurchaseType::IN_APP);
}
