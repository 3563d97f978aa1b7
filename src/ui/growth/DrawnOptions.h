// Shared by the panels of tattoos, stars and fates.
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

// Locks a slot so that draws don't change it, or unlocks it.
class SlotLock : public View {
 public:
  void show(bool locked, std::function<void(bool lock)> change);
  void showNothing();

 private:
  PARTS((Button, button, ""), (Node, lockIcon, "Lock"), (Node, unlockIcon, "Unlock"))
};

// Covers a slot. When a draw has changed the slot, the cover turns it around and flashes in the colour of its
// class. The best classes also have sparks. With turns="StarIcon", only that part turns.
class DrawnFlash : public View {
 public:
  struct Bonus {
    int32 page, id = -1;  // -1: empty
    ItemClass itemClass = {};
    double value = 0;
    bool operator==(const Bonus&) const = default;
  };
  // Sets the slot's content. A change of the page doesn't count as a draw.
  void show(const Bonus& bonus);
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  PARTS((Image, light, ""), (EffectView, sparks))
  void play(ItemClass itemClass);

  std::string turns_;
  Bonus seen_{-1};
};

// Returns the class, with `line` below it.
std::string optionText(ItemClass itemClass, std::string_view line);
ItemClass classOf(int16 grade);

void showOpenPages(TabStrip& pages, int32 lastOpen);
// Shows the price of a draw of all unlocked slots; "0" instead of "free" when every slot is locked.
void showDrawPrice(PriceButton& button, ShopType shop, int32 shopId, const Price& price);

// Draws have stopped at a good result. They continue when the player has decided whether to lock it, or has
// closed the question.
struct GoodDraw {
  std::string_view system;  // used in the aliases of the question
  ItemClass itemClass;
  AbilityType ability;
  std::string color;
  std::function<void()> lock;
};
void askToLock(const GoodDraw& draw);
