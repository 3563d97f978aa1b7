// The collections of orbs (`Ring` in code). A new level costs copies of all orbs in the collection, the same
// number of each.
#include "app/Items.h"
#include "app/Popup.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/growth/Copies.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/GrowthEffects.h"

namespace {

std::string bonusText(AbilityType ability, const RingStep& step) {
  return formatText("({0}) {1}", GetText("TEXT_HOLDING_EFFECT"),
                    abilityText({ability, AbilityFormulaType::SUM, step.value}, {}, step.next));
}

class RingCollectionPopup : public StackPopup {
  ROW(RingWiget, (Image, icon, "ItemIcon"), (Label, count, "InnerFrame/Count"))
  struct ItemWiget : Row {
    PARTS((Label, title), (Label, level), (Label, ability), (Button, levelUpBtn),
          (Label, levelUpText, "levelUpBtn/Text"))
    ROWS((RingWiget, ringList, "Collections"))
  };
  ROWS((ItemWiget, itemList))

  void redraw() override { itemList.fill(tables().GetRingCollections(), show); }

  static void show(ItemWiget& row, const RingCollectionData& collection) {
    const RingStep step = ringStep(collection);
    row.title->setAlias(collection.NameAlias);
    row.level->setText(formatText("Lv{0}", step.level));
    row.ability->setText(bonusText(collection.AbilityType, step));
    row.ringList.fill(step.rings, [&](RingWiget& slot, int32 ring) {
      const int32 have = ringCount(ring);
      slot.icon->setSprite("UI_Ring", tables().GetRingData(ring).IconImg);
      slot.count->setText(formatText(
          step.next && have < step.needed ? "<color=red>x{0}/{1}</color>" : "<color=white>x{0}/{1}</color>",
          have, step.needed));
    });
    row.levelUpText->setText(step.next ? GetText("TEXT_LEVEL_UP") : "MAX");
    row.levelUpBtn->setInteractable(step.canTake());
    row.levelUpBtn->clicked = [&row, id = collection.Id] { askToRaise(id, row.levelUpBtn->node()); };
  }

  static void askToRaise(int32 id, Node& button) {
    const RingCollectionData* collection = tables().GetRingCollectionData(id);
    if (!collection) return;
    Popup::ShowOKCancel(
        {.title = GetText("TEXT_RING_LEVEL_UP_TITLE"),
         .content =
             GetText("TEXT_RING_LEVEL_UP_DESC", ringStep(*collection).level, GetText(collection->NameAlias),
                     GetAbilityText(collection->AbilityType, AbilityFormulaType::NONE)),
         .onOK =
             [id, button = Weak<Node>(&button)] {
               if (player().LevelUpRing(id) && button)
                 CreateEffectFromObjectPool(*button, "UIEffect/MagicEnchantGreen", enchantSeconds);
             },
         .cancel = true});
  }
};

}  // namespace

COMPONENT(RingCollectionPopup)
