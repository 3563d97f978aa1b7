// The costumes that the player doesn't own yet, except the most expensive ones. Vorn Points buy them before
// their condition is met. Costumes of events are listed at any price, but can't be bought here.
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/equipment/CostumeList.h"

namespace {

class VornCostumeList : public CostumeList {
  PARTS((Node, allOwned))

  static bool isForSale(const ShopData& offer) {
    constexpr double highestPrice = 10'000;
    if (store().GetCostume(CostumeType::COSTUME, offer.Reward.DataId)) return false;
    const IapData* product = tables().GetIapDataByDataId(GetMarketType(), offer.IapType, offer.IapId);
    return !product || offer.ShopType == ShopType::SHOP_COSTUME_EVENT ||
           player().GetProductPrice(*product, IapPurchaseType::VORN_POINT).amount <= highestPrice;
  }

  void created() override {
    CostumeList::created();
    lists = isForSale;
    sellsEarly = true;
  }
  void redraw() override {
    CostumeList::redraw();
    allOwned->setActive(isEmpty());
  }
};

}  // namespace

COMPONENT(VornCostumeList)
