// Changes gold, diamonds, experience and items, and triggers what follows from a gain. Nothing is refused
// here: rules pay prices through a Change, which checks them first.
#pragma once

#include "player/Price.h"

class PlayerMoney {
 public:
  // Negative values are spent. Gold is rounded to a whole number, halves to the even one.
  void UpdateMoney(double gold, int64 diamond);
  // If the id is below 1, the equipped hero of this type gets the experience.
  void UpdateHeroExp(CreatureType type, int32 dataId, double exp);
  // Adds to the count, or replaces it. A new item expires after `durationMin` minutes; an existing one keeps
  // its time.
  void UpdateItem(ItemType type, int32 itemId, int64 value, int32 durationMin = 0, bool replace = false);
  int64 GetItemCount(int32 groceryId) const;

  // Only for Change. The returned price may be slightly lower, because gold is rounded.
  Price Take(const Price& price);
  // Gives something back. This doesn't count as a gain.
  void GiveBack(const Price& taken);
};
