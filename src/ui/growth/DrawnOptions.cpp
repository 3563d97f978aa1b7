/*
 * Draws the shared parts of slots with random bonuses: the lock button, the flash after a draw,
 * the page tabs and the price. DrawnFlash compares each bonus with the last one it was shown, so
 * its owner can call it on every redraw. When a good result stops the draws, askToLock() puts up a
 * question, and the contents lock is reset once that question is gone.
 */
#include "ui/growth/DrawnOptions.h"

#include "app/Items.h"
#include "app/Popup.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/shared/ShowUsable.h"
#include "widgets/PriceButton.h"
#include "widgets/TabStrip.h"

namespace {

// Sits on the question popup and resets the contents lock when it is hidden, whichever way it was
// closed. The player may already be gone by then, hence the check.
class HoldsDraws : public Component {
  void hidden() override {
    if (Player::Instance) player().ResetContentsLock();
  }
};

}  // namespace

void SlotLock::show(bool locked, std::function<void(bool)> change) {
  lockIcon->setActive(locked);
  unlockIcon->setActive(!locked);
  button->setInteractable(true);
  // The handler remembers the state it was shown with and asks for the opposite. After a change,
  // show() must be called again, or the next click asks for the same state.
  button->clicked = [locked, change = std::move(change)] { change(!locked); };
}

void SlotLock::showNothing() {
  lockIcon->setActive(false);
  unlockIcon->setActive(false);
  button->setInteractable(false);
}

void DrawnFlash::show(const Bonus& bonus) {
  // The bonus is remembered even when nothing plays. Going from page 0 to page 1 only updates
  // seen_, while a new value on page 1 then flashes. The initial page of -1 keeps the first call
  // for a real page quiet, and an empty slot never flashes.
  const Bonus before = std::exchange(seen_, bonus);
  if (bonus.id >= 0 && bonus.page == before.page && bonus != before) play(bonus.itemClass);
}

void DrawnFlash::play(ItemClass itemClass) {
  Node& slot = *node().parent();
  // A name in turns_ must exist in the slot, because the result of find() is dereferenced.
  Node& turning = turns_.empty() ? slot : *slot.find(turns_);
  // Draws can follow each other faster than the effect, so the old tween is stopped before the
  // turn starts again from a thin edge.
  engine().tweens.killOf(turning);
  turning.scale.x = 0.05f;
  engine().tweens.play(scaleTo(turning, {1, 1}, 0.25));

  engine().tweens.killOf(node());
  light->tint = GetGradeColorByClass(itemClass);
  node().opacity = itemClass == ItemClass::CLASS_1 ? 0.35f : 1;
  engine().tweens.play(fadeTo(node(), 0, 0.6, Ease::QuadIn));

  const char* effect = itemClass == ItemClass::CLASS_6   ? "drawn"
                       : itemClass == ItemClass::CLASS_5 ? "drawn/purple"
                       : itemClass == ItemClass::CLASS_4 ? "drawn/red"
                                                         : nullptr;
  // Classes below CLASS_4 get the turn and the flash but no sparks.
  if (!effect) return;
  sparks->setEffect(effect);
  sparks->play();
}

bool DrawnFlash::set(std::string_view attribute, std::string_view value) {
  if (attribute != "turns") return false;
  turns_ = value;
  return true;
}

std::string optionText(ItemClass itemClass, std::string_view line) {
  return formatText("<size=23>[{0}]</size>\n{1}", GetItemClassText(itemClass), line);
}

ItemClass classOf(int16 grade) { return GetItemClass(static_cast<ItemGrade>(grade)); }

// lastOpen counts from 0: with 1, the first two tabs are open, and with -1 none are.
void showOpenPages(TabStrip& pages, int32 lastOpen) {
  int32 page = 0;
  for (TabStrip::Tab& tab : pages.tabs) {
    const bool open = page++ <= lastOpen;
    tab.mask->setActive(!open);
    tab.text->node().setActive(open);
    tab.button->setInteractable(open);
  }
}

void showDrawPrice(PriceButton& button, ShopType shop, int32 shopId, const Price& price) {
  if (const ShopData* row = tables().GetShopData(shop, shopId)) button.name->setAlias(row->NameAlias);
  if (price.isFree())
    button.setPrice("0");
  else
    button.setPrice(price);
  showUsable(button, !price.isFree());
}

void askToLock(const GoodDraw& draw) {
  const std::string option =
      formatText("<b><color={0}>[{1}] {2}</color></b>", draw.color, GetItemClassText(draw.itemClass),
                 GetAbilityText(draw.ability, AbilityFormulaType::NONE));
  StackPopup* question = Popup::ShowOKCancel(
      {.title = GetText(formatText("TEXT_HIGHER_{0}_ACQUISITION_TITLE", draw.system)),
       .content = GetText(formatText("TEXT_HIGHER_{0}_ACQUISITION_DESC", draw.system), option),
       .onOK = draw.lock,
       .cancel = true});
  // Without a question nothing would be hidden later to reset the lock, so it is reset at once.
  if (question)
    question->node().add<HoldsDraws>();
  else
    player().ResetContentsLock();
}

COMPONENT(SlotLock)
COMPONENT(DrawnFlash)
