// A button that says what it costs.
//
//   buyBtn->setPrice(Player::Instance->PetPrice(id));    of the function that is charged by, too
#pragma once

#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "records/RewardData.h"

class PriceButton : public View {
 public:
  PARTS((Button, button, ""), (Label, name, "Text_Name"), (Image, icon, "Icon"), (Label, value, "Text_Value"))

  void setPrice(const RewardData& price);  // so much of a currency or an item; nothing is "free"
  void setPrice(std::string_view text);    // real money, "sold out"

  void bind() override;

 protected:
  void redraw() override;

 private:
  Vec2 middle_;  // of icon and price together
};
