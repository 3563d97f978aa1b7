#include "player/Price.h"

#include "player/PlayerAccess.h"
#include "tables/CommonData.h"

double Price::owned() const {
  switch (currency) {
    case ItemType::GOLD:
      return account().Gold;
    case ItemType::DIAMOND:
      return static_cast<double>(account().Diamond);
    case ItemType::GROCERY:
      return static_cast<double>(player().GetItemCount(itemId));
    default:
      return 0;
  }
}

bool Price::canPay() const { return isFree() || owned() >= amount; }

Price groceries(std::string_view key, int64 amount) {
  const GroceryData* grocery = tables().GetGroceryData(key);
  return groceries(grocery ? grocery->Id : 0, amount);
}
