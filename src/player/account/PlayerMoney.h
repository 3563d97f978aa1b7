// Changes gold, diamonds, experience and items, and updates what depends on them. These functions don't check
// whether the player can pay: rules pay prices through a Change, which checks this first.
#pragma once

#include "player/Price.h"

class PlayerMoney {
 public:
  // Negative values are spent. Gold is rounded to a whole number: 1.5 and 2.5 both become 2.
  void UpdateMoney(double gold, int64 diamond);
  // If `dataId` is below 1, the equipped hero of this type gets the experience.
  void UpdateHeroExp(CreatureType type, int32 dataId, double exp);
  // Adds `value` to the item's count, or replaces the count if `replace` is true. A new item of a kind that
  // expires, such as a buff, lasts `durationMin` minutes; an existing item keeps its time.
  void UpdateItem(ItemType type, int32 itemId, int64 value, int32 durationMin = 0, bool replace = false);
  int64 GetItemCount(int32 groceryId) const;

  // Takes a price and returns what was really taken, because gold is rounded. Rules call Change::pay()
  // instead.
  Price Take(const Price& price);
  // Gives a payment back to the player. This doesn't count as a gain.
  void GiveBack(const Price& taken);
};
