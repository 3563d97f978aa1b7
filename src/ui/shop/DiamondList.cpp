// Sells diamonds and shows the bonus for each purchase. UIShopGoods and UIVornShopGoods contain this list.
#include "app/Amounts.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/shop/Products.h"
#include "ui/shared/NamedAttribute.h"
#include "ui/shared/Seller.h"
#include "ui/shop/ProductCard.h"

using enum IapType;

namespace {

class DiamondList : public View {
  ROW(ItemWiget, (Image, picture, "IconFrame/Box"), (Node, eventIcon, "IconFrame/OnePlus"),
      (Label, desc, "Desc"), (Label, bonus, "Bonus"), (Node, onePlusBonus, "OnePlusDesc"),
      (Label, vipPoint, "Vip/Text"), (PriceButton, purchaseBtn, "Button_Purchase"))
  ROWS((ItemWiget, itemList, ""))

  bool set(std::string_view attribute, std::string_view value) override {
    return attribute == "currency" && readName(value, seller_.currency);
  }

  void redraw() override {
    itemList.fill(productsOf(IAP_DIAMOND), [this](ItemWiget& row, const IapData& product) {
      row.picture->setSprite("UI_CommonIcon", product.IconImg);
      const std::string amount = ToMoneyString(product.Value);
      const int64 more = bonusDiamonds(product);
      row.desc->setText(more > 0 ? GetText(product.NameAlias, amount, more) : amount);
      row.bonus->setText(GetText(product.DescAlias, tables().ruleInt("IAP_DIAMOND_PURCHASE_BONUS_VALUE")));
      row.eventIcon->setActive(isDoubled(product));
      row.onePlusBonus->setActive(isDoubled(product));
      row.vipPoint->setText(vipPointsText(product));
      seller_.offer(*row.purchaseBtn, product);
    });
  }

  Seller seller_{*this};
};

}  // namespace

COMPONENT(DiamondList)
