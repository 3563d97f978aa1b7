// The territory's shop, which sells for vorn points.
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/Rules.h"
#include "ui/equipment/CostumeList.h"
#include "ui/shared/Hub.h"

namespace {

class UIVornShopMenu : public Hub {
  void OnActivated() override {
    Hub::OnActivated();
    Change().tutorial(TutorialQuestType::VORN_SHOP);
  }
  bool offers(std::string_view tab) const override {
    return tab != "VORN_SHOP_PACKAGE" || isOpen("CONTENTS_LIMIT_FOR_PACKAGE");
  }
};

// The costumes that the player hasn't got, whatever his league.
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
COMPONENT(UIVornShopMenu)
