// A button with a price, which is red if the player can't pay it.
//
//   buyBtn->setPrice(player().GetPetPrice(id));    the purchase charges the price from the same function
#pragma once

#include "app/Amounts.h"
#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "player/Price.h"

class PriceButton : public View {
 public:
  PARTS((Button, button, ""), (Label, name, "Text_Name"), (Image, icon, "Icon"), (Label, value, "Text_Value"))

  std::string (*written)(double amount) = amountText;

  void setPrice(const Price& price);     // shows "free" if it costs nothing
  void setPrice(std::string_view text);  // for real money, "sold out", or an empty text
  const Price& price() const { return price_; }

  void bind() override;
  void frame() override;

 protected:
  void redraw() override;

 private:
  Price price_;
  Color ink_;
  Vec2 middle_;  // the middle of icon and price together
  float nameHeight_ = 0;
};
