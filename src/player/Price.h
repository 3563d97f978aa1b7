// A price in gold, diamonds or materials. Each price is calculated by one function. Screens call it to show
// the price, and the function that sells the thing calls it to make the player pay.
//
//   Price Player::GetPetLevelUpPrice(id) { return groceries("ITEM_WILD_ESSENCE", row.BaseCost + ...); }
#pragma once

#include <string_view>

#include "records/GameEnums.h"

struct Price {
  ItemType currency = ItemType::NONE;  // NONE: free
  int32 itemId = 0;                    // of the material
  double amount = 0;

  bool isFree() const { return currency == ItemType::NONE || amount <= 0; }
  bool canPay() const;
  double owned() const;  // how much of the currency the player owns

  Price operator*(double times) const { return {currency, itemId, amount * times}; }
  friend bool operator==(const Price&, const Price&) = default;
};

inline Price gold(double amount) { return {ItemType::GOLD, 0, amount}; }
inline Price diamonds(int64 amount) { return {ItemType::DIAMOND, 0, static_cast<double>(amount)}; }
inline Price groceries(int32 id, int64 amount) {
  return {ItemType::GROCERY, id, static_cast<double>(amount)};
}
Price groceries(std::string_view key, int64 amount);  // by the alias of the material's row, "ITEM_SOUL_STONE"
