// The costumes of a shop: to look at, to buy in two ways, and to wear.
//
//   <CostumeList shops="SHOP_COSTUME_SPECIAL SHOP_COSTUME_EVENT" currency="VORN_POINT" size="1040,1200"/>
//
// `currency` is that of the second price, the product's: CASH unless it is given.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "ui/equipment/CostumeRow.h"
#include "ui/shared/Seller.h"
#include "widgets/LockCover.h"
#include "widgets/PriceButton.h"

struct ShopData;

class CostumeList : public View {
 public:
  std::function<bool(const ShopData&)> lists = {};  // which of the shops' rows; all, unless it is set
  bool sellsEarly = false;  // the product is sold before the condition of the shop's row is met

  void created() override;
  bool set(std::string_view attribute, std::string_view value) override;

 protected:
  void redraw() override;
  bool isEmpty() { return !itemList[0].node().active(); }

 private:
  struct ItemWiget : CostumeRow {
    PARTS((Label, name, "Title"), (Label, abilities, "HoldingAbilities"),
          (PriceButton, Button_InGamePurchase), (PriceButton, Button_InAppPurchase), (LockCover, Locked))
  };
  ROWS((ItemWiget, itemList))

  void draw(ItemWiget& row, const ShopData& offer);
  void drawOffer(ItemWiget& row, const ShopData& offer);

  std::vector<ShopType> shops_;
  IapPurchaseType currency_ = IapPurchaseType::CASH;
  std::optional<Seller> seller_;
};
