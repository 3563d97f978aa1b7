// What the panels of tattoos, stars and fates have in common.
#pragma once

#include <functional>
#include <string>

#include "engine/View.h"
#include "engine/motion/EffectView.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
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

// Lies over a slot. What was drawn anew turns the slot over and flashes in the colour of its class, and the
// best classes throw sparks. With turns="StarIcon" that part of the slot turns alone.
class DrawnFlash : public View {
 public:
  struct Bonus {
    int32 page, id = -1;  // -1: nothing was drawn yet
    ItemClass itemClass = {};
    double value = 0;
    bool operator==(const Bonus&) const = default;
  };
  // What the slot holds now. Another page isn't a draw.
  void show(const Bonus& bonus);
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  PARTS((Image, light, ""), (EffectView, sparks))
  void play(ItemClass itemClass);

  std::string turns_;
  Bonus seen_{-1};
};

// What a slot holds: the class, and that line below it.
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
