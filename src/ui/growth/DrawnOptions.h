// What the panels of tattoos, stars and fates have in common.
#pragma once

#include <functional>
#include <string>

#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "player/Price.h"

class PriceButton;
class TabStrip;

// Keeps a slot out of the draws, or lets it in again.
class SlotLock : public View {
 public:
  void show(bool locked, std::function<void(bool lock)> change);
  void showNothing();

 private:
  PARTS((Button, button, ""), (Node, lockIcon, "Lock"), (Node, unlockIcon, "Unlock"))
};

// "[Epic] Damage", with that line in place of the ability's name.
std::string optionText(ItemClass itemClass, std::string_view line);
ItemClass classOf(int16 grade);

void showOpenPages(TabStrip& pages, int32 lastOpen);
// Of all unlocked slots together, which is no gift when there are none.
void showDrawPrice(PriceButton& button, ShopType shop, int32 shopId, const Price& price);

// A draw has stopped at something good, and no more are made until the player has said whether it is to be
// locked. However the question goes away, they go on.
struct GoodDraw {
  std::string_view system;  // in the aliases of the question
  ItemClass itemClass;
  AbilityType ability;
  std::string color;
  std::function<void()> lock;
};
void askToLock(const GoodDraw& draw);
