// The rows of a shop whose goods are paid and delivered at once. UIShopMileage, EventPopupExchange and
// EventItemPopup contain this list.
#include "app/Items.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/widgets/ScrollView.h"
#include "player/PlayerAccess.h"
#include "player/account/Quota.h"
#include "ui/fight/EquipmentDropInfo.h"
#include "ui/shared/NamedAttribute.h"
#include "ui/shared/RewardFlight.h"
#include "widgets/PriceButton.h"

namespace {

class GoodsList : public View {
  ROW(ItemWiget, (Image, itemIcon, "IconFrame/Icon"), (Node, eventOnePlus, "IconFrame/Event"),
      (Label, desc, "Desc"), (PriceButton, purchaseBtn, "Button_Purchase"))
  ROWS((ItemWiget, itemList, ""))

  bool set(std::string_view attribute, std::string_view value) override {
    return attribute == "sells" && readName(value, shop_);
  }

  void created() override { listen(Player::OnItemPurchased, &GoodsList::AddEquipmentDropInfo); }

  void redraw() override {
    std::vector<const ShopData*> goods;
    for (const ShopData& row : tables().GetShopDatas(shop_))
      if (!player().GetShopPrice(row).isFree()) goods.push_back(&row);  // free rows are only used for gifts
    itemList.fill(goods, [this](ItemWiget& row, const ShopData* good) { draw(row, *good); });
  }

  void draw(ItemWiget& row, const ShopData& good) {
    const RewardData& reward = good.Reward;
    const Price price = player().GetShopPrice(good);
    const Quota purchases{good.ContentQuotaType, good.ContentQuotaSubType};
    const bool isBox = reward.ItemType == ItemType::RANDOM_BOX;
    row.itemIcon->setSprite(GetItemIconSprite(reward.ItemType, reward.DataId));
    row.eventOnePlus->setActive(!isBox && shop_ == ShopType::SHOP_EVENT_ITEM &&
                                isSwitchedOn("ENABLE_EVENT_EXCHANGE_ONE_PLUS"));
    row.desc->setText(
        isBox ? purchases.text(good.NameAlias)
              : GetText(good.NameAlias, ToMoneyString(reward.Value), purchases.left(), purchases.full()));
    row.purchaseBtn->setPrice(price);
    row.purchaseBtn->button->setInteractable(purchases.type == ContentQuotaType::NONE ||
                                             purchases.left() > 0);
    row.purchaseBtn->button->clicked = [this, &row, id = good.DataId, reward, price] {
      const double before = price.owned();
      player().BuyShopItem(shop_, id);
      if (price.owned() < before) showRewardFlight(reward, row.itemIcon->node().canvasPosition());
    };
  }

  void AddEquipmentDropInfo(ItemType type, int32 dataId, double value, bool shopPurchase) {
    if (type != ItemType::EQUIPMENT || !shopPurchase || !isShown()) return;
    Node* notice =
        engine().templates->make("EquipmentDropInfo", *node().above<ScrollView>()->node().parent());
    notice->position = {10, 250};
    notice->get<EquipmentDropInfo>()->Show(dataId, static_cast<int32>(value), true);
  }

  ShopType shop_ = ShopType::SHOP_RUBY;
};

}  // namespace

COMPONENT(GoodsList)
