// Shows a product: its contents, its special mark and its price.
#pragma once

#include <string>
#include <vector>

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "records/RewardData.h"
#include "widgets/PriceButton.h"

class OfferCard : public View {
 public:
  enum class Mark { None, New, Free, OnePlus };
  struct Offer {
    std::string title, desc = {};
    const Sprite* picture = nullptr;
    std::vector<RewardData> contents = {};  // only the first ones that fit are shown
    Mark mark = Mark::None;
    std::string vipPoints = {};
  };
  void show(const Offer& offer);

  PARTS((PriceButton, buyBtn, "Button_Purchase"))

 private:
  ROW(Content, (Image, icon, "Icon"), (Label, amount, "Text"))
  PARTS((Label, title, "Title/Text"), (Label, desc, "Desc"), (Image, picture, "IconFrame/Box"),
        (Node, isNew, "IconFrame/New"), (Node, isFree, "IconFrame/Free"),
        (Node, isOnePlus, "IconFrame/OnePlus"), (Node, vip, "Vip"), (Label, vipPoint, "Vip/Text"))
  ROWS((Content, contents, "IconFrame/ItemList"))
};
