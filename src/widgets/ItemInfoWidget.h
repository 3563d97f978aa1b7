// Shows how much of something the player has, with its picture. If the template has a "Name", shows the name,
// too.
//
//   <CurrencyPill class="ItemInfoWidget" itemType="DIAMOND"/>
//   <CurrencyPill class="ItemInfoWidget" itemAlias="ITEM_SOUL_STONE"/>
#pragma once

#include "records/GameEnums.h"
#include "widgets/Counter.h"

class ItemInfoWidget : public Counter {
 public:
  // Shows a material. If the tables don't have its alias, the widget is empty.
  void SetGrocery(std::string_view alias);
  void SetGrocery(int32 id);

  void shown() override { lookUp(); }
  bool set(std::string_view attribute, std::string_view text) override;

 private:
  void lookUp();

  ItemType itemType_ = ItemType::GROCERY;
  std::string itemAlias_;
  int32 itemId_ = 0;  // used if there is no alias
};
