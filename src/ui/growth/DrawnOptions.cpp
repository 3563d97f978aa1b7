#include "ui/growth/DrawnOptions.h"

#include "app/Items.h"
#include "app/Popup.h"
#include "engine/Templates.h"
#include "player/Rules.h"
#include "widgets/PriceButton.h"
#include "widgets/TabStrip.h"

namespace {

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
  button->clicked = [locked, change = std::move(change)] { change(!locked); };
}

void SlotLock::showNothing() {
  lockIcon->setActive(false);
  unlockIcon->setActive(false);
  button->setInteractable(false);
}

std::string optionText(ItemClass itemClass, std::string_view line) {
  return formatText("[{0}] {1}", GetItemClassText(itemClass), line);
}

ItemClass classOf(int16 grade) { return GetItemClass(static_cast<ItemGrade>(grade)); }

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
}

void askToLock(const GoodDraw& draw) {
  const std::string option =
      formatText("<color={0}>{1}</color>", draw.color,
                 optionText(draw.itemClass, GetAbilityText(draw.ability, AbilityFormulaType::NONE)));
  StackPopup* question = Popup::ShowOKCancel(
      {.title = GetText(formatText("TEXT_HIGHER_{0}_ACQUISITION_TITLE", draw.system)),
       .content = GetText(formatText("TEXT_HIGHER_{0}_ACQUISITION_DESC", draw.system), option),
       .onOK = draw.lock,
       .cancel = true});
  if (question)
    question->node().add<HoldsDraws>();
  else
    player().ResetContentsLock();
}

COMPONENT(SlotLock)
