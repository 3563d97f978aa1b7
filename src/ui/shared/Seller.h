// Sells products on a screen, for Vorn Cash or Vorn Points.
//
//   class PassTracks : public View {
//     Seller seller_{*this};
//     void drawOffer(const PassData& pass) { seller_.offer(*btnIapPurchase, *productOf(pass)); }
//   };
//
// The button shows the price and buys the product. It is disabled during a purchase, and if the product is
// sold out or not offered. The screen is redrawn when a purchase begins and when it ends, successful or not.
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
