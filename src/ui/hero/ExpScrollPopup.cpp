#include "ui/hero/ExpScrollPopup.h"

#include "app/Amounts.h"
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"

void ExpScrollPopup::SetHeroInfo(CreatureType type, int32 creatureId) {
  creatureType_ = type;
  creatureId_ = creatureId;
}

void ExpScrollPopup::redraw() {
  const Price scroll = groceries("ITEM_EXP_SCROLL", 1);
  title->setText(GetItemName(ItemType::GROCERY, scroll.itemId));
  icon->setSprite(GetItemIconSprite(ItemType::GROCERY, scroll.itemId));
  itemCount->setText(GetText("TEXT_HAVE_ITEM", ToMoneyString(scroll.owned())));
  expGained->setText(GetText("TEXT_EXP_SCROLL_GAINED", ToDamageString(player().GetExpScrollValue())));
  buttons.fill(std::array{1, 10, 100}, [&](Use& use, int32 count) {
    use.count->setText(GetText("TEXT_USE_ITEM", count));
    use.button->clicked = [this, count] { player().UseExpScroll(creatureType_, creatureId_, count); };
  });
}

COMPONENT(ExpScrollPopup)
