// The costumes of a shop: the player can look at them, buy them and wear them. A costume can have two prices,
// and the player chooses which one to pay: one is in the shop's table, the other is in `currency`.
//
//   <CostumeList shops="SHOP_COSTUME_SPECIAL SHOP_COSTUME_EVENT" currency="VORN_POINT" size="1040,1200"/>
//
// `currency` is VORN_POINT or CASH, which is the default.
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
  // Returns whether the list shows this row of a shop. If the function isn't set, all rows are shown.
  std::function<bool(const ShopData&)> lists = {};
  bool sellsEarly = false;  // with `currency`, costumes can be bought before their condition is met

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
