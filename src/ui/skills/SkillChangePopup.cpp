#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/skills/DeckView.h"
#include "widgets/TabStrip.h"

namespace {

// Lets the player choose one of the decks for active or passive skills. The decks' names are in the template.
class SkillChangePopup : public StackPopup {
  PARTS((TabStrip, menuList))
  ROW(ItemWiget, (DeckView, deck), (Button, actionBtn, "Button_Equip"), (Node, inUse))
  ROWS((ItemWiget, itemList))

  void created() override {
    menuList->chosen = [this](int) { dirty(); };
  }

  void redraw() override {
    const auto type = static_cast<SkillType>(menuList->current());
    itemList.fill(DeckView::deckCount, [type](ItemWiget& row, int deck) {
      const bool inUse = deck == chosenDeck(store(), type);
      row.deck->show(store(), type, deck);
      row.inUse->setActive(inUse);
      row.actionBtn->setInteractable(!inUse);
      row.actionBtn->clicked = [type, deck] { equipDeck(type, deck); };
    });
  }
};

}  // namespace

COMPONENT(SkillChangePopup)
