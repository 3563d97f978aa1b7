// Gold, diamonds, experience and items: every change of them passes here, and what a gain sets off with it.
// Nothing here is refused: who spends asks before. Prices are paid through a Change.
#pragma once

#include "player/Price.h"

class PlayerMoney {
 public:
  // Negative values are spent. Gold is rounded to whole pieces, halves to the even neighbour.
  void UpdateMoney(double gold, int64 diamond);
  // Of the equipped hero of the type when the id is below 1.
  void UpdateHeroExp(CreatureType type, int32 dataId, double exp);
  // Adds to the count, or replaces it. A new item expires after so many minutes; an old one keeps its time.
  void UpdateItem(ItemType type, int32 itemId, int64 value, int32 durationMin = 0, bool replace = false);
  int64 GetItemCount(int32 groceryId) const;

  // For changes alone. What was taken can be a little less than the price: gold goes in whole pieces.
  Price Take(const Price& price);
  // Puts something back where it was. Nothing counts that as a gain.
  void GiveBack(const Price& taken);
};
