// How much the player has of one thing, with its picture, and its name where the template has a "Name".
//
//   <CurrencyPill class="ItemInfoWidget" itemType="DIAMOND"/>
//   <CurrencyPill class="ItemInfoWidget" itemAlias="ITEM_SOUL_STONE"/>
#pragma once

#include "records/GameEnums.h"
#include "widgets/Counter.h"

class ItemInfoWidget : public Counter {
 public:
  // A grocery by its alias. One that the tables don't know leaves the widget empty.
  void SetGrocery(std::string_view alias);
  void SetGrocery(int32 id);

  void shown() override { lookUp(); }
  bool set(std::string_view attribute, std::string_view text) override;

 private:
  void lookUp();

  ItemType itemType_ = ItemType::GROCERY;
  std::string itemAlias_;
  int32 itemId_ = 0;  // where there is no alias
};
