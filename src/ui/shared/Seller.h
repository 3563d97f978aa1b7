// Sells products on a screen: for cash, or for vorn points.
//
//   class UIShopPackage : public View {
//     Seller seller{*this};
//     void redraw() override { seller.offer(*card.buyBtn, product); }
//   };
//
// The button shows the price and buys. It is off while a purchase is under way and when the player can't have
// any more of the product; the screen is drawn anew when a purchase begins and when it ends, however it does.
#pragma once

#include <string>

#include "records/GameEnums.h"

class PriceButton;
class View;
struct IapData;

class Seller {
 public:
  explicit Seller(View& screen, IapPurchaseType currency = IapPurchaseType::CASH);

  IapPurchaseType currency;

  void offer(PriceButton& button, const IapData& product);

 private:
  void buy(const std::string& productId);

  View& screen_;
};
