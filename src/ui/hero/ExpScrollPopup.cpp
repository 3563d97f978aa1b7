// Scrolls of experience. No rule uses them up, so the button that leads here is hidden.
#include "app/Amounts.h"
#include "app/Items.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "player/Rules.h"

namespace {

class ExpScrollPopup : public StackPopup {
  ROW(Use, (Button, button, ""), (Label, count, "Text"))
  ROWS((Use, buttons))
  PARTS((Label, title, "Window/Title"), (Image, icon), (Label, itemCount), (Label, expGained))

  void redraw() override {
    const Price scroll = groceries("ITEM_EXP_SCROLL", 1);
    title->setText(GetItemName(ItemType::GROCERY, scroll.itemId));
    icon->setSprite(GetItemIconSprite(ItemType::GROCERY, scroll.itemId));
    itemCount->setText(GetText("TEXT_HAVE_ITEM", ToMoneyString(scroll.owned())));
    expGained->setText(GetText("TEXT_EXP_SCROLL_GAINED", ToDamageString(player().GetExpScrollValue())));
    buttons.fill(std::array{1, 10, 100}, [&](Use& use, int32 count) {
      use.count->setText(GetText("TEXT_USE_ITEM", count));
      use.button->clicked = [this, count] {
        if (player().UseExpScroll(CreatureType::KNIGHT, 1, count)) dirty();
      };
    });
  }
};

}  // namespace

COMPONENT(ExpScrollPopup)
