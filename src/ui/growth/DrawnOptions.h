// Parts that the screens of tattoos, stars and fates share. On these screens, the player draws random bonuses
// for slots.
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

// The button that locks a slot, so that draws don't change it, or unlocks the slot.
class SlotLock : public View {
 public:
  void show(bool locked, std::function<void(bool lock)> change);
  void showNothing();

 private:
  PARTS((Button, button, ""), (Node, lockIcon, "Lock"), (Node, unlockIcon, "Unlock"))
};

// The cover of a slot. When a draw has changed the slot, the slot turns around and the cover flashes in the
// colour of the new bonus. The best classes also have sparks. With turns="StarIcon", only this part of the
// slot turns.
class DrawnFlash : public View {
 public:
  struct Bonus {
    int32 page, id = -1;  // -1: empty
    ItemClass itemClass = {};
    double value = 0;
    bool operator==(const Bonus&) const = default;
  };
  // Call this with the slot's current content. Plays the effect if the content has changed, but not if the
  // player has only changed the page.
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
// Shows the price of a draw. If every slot is locked, shows "0" instead of "free" and dims the button.
void showDrawPrice(PriceButton& button, ShopType shop, int32 shopId, const Price& price);

// A good result, at which the draws have stopped. askToLock() asks whether to lock its slot. The player can
// draw again when the question is closed.
struct GoodDraw {
  // Names the screen in the aliases of the question's texts, such as TATTOO in
  // TEXT_HIGHER_TATTOO_ACQUISITION_TITLE.
  std::string_view system;
  ItemClass itemClass;
  AbilityType ability;
  std::string color;
  std::function<void()> lock;
};
void askToLock(const GoodDraw& draw);
