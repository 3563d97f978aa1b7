/*
 * Lets the player put one jewel into a slot of its type, or empty a slot. showEquipJewelPopup()
 * opens the popup and hands it the type and the instance. redraw() lists the slots of that type
 * with what they hold, and a click on a row goes to changeJewel().
 */
#include "ui/growth/EquipJewelPopup.h"

#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/growth/JewelCase.h"
#include "ui/growth/JewelSlot.h"

namespace {

class EquipJewelPopup : public StackPopup {
 public:
  void Show(JewelType type, int32 instanceId) {
    type_ = type;
    instanceId_ = instanceId;
    dirty();
  }

 private:
  ROW(ItemWiget, (Button, actionBtn, ""), (JewelSlot, slot, "Frame"), (Node, removeIcon, "RemoveFrame"),
      (Node, addIcon, "AddFrame"), (Label, jewelName, "JewelName"), (Label, jewelAbility, "JewelAbility"))
  ROWS((ItemWiget, itemList))

  JewelType type_ = JewelType::RUBY;
  int32 instanceId_ = 0;

  void redraw() override {
    const auto worn = wornJewels(type_);
    // The raw pointers come from the handles in worn, which lives through the fill. The click
    // handler keeps only the place, because the slot's content may have changed by then.
    itemList.fill(jewelSlots, [&](ItemWiget& row, int place) {
      const JewelProperty* jewel = worn[static_cast<std::size_t>(place)].get();
      row.slot->show(jewel);
      row.removeIcon->setActive(jewel);
      row.addIcon->setActive(!jewel);
      row.jewelName->setText(jewel ? jewelNameText(*jewel) : "-");
      row.jewelAbility->setText(jewel ? jewelAbilityText(*jewel) : "-");
      row.actionBtn->clicked = [this, place] { changeJewel(place); };
    });
  }

  void changeJewel(int place) {
    // A filled slot is only emptied, by passing instance 0. A second tap on the now empty slot
    // puts the new jewel in.
    if (wornJewels(type_)[static_cast<std::size_t>(place)]) return player().ChangeJewelSlot(type_, 0, place);
    player().ChangeJewelSlot(type_, instanceId_, place);
    // The toast depends on the jewel really being worn afterwards, not on the call having been
    // made.
    if (player().IsEquippedJewel(type_, instanceId_)) toast("TEXT_NOTIFICATION_EQUIP_SKILL");
  }
};

}  // namespace

void showEquipJewelPopup(JewelType type, int32 instanceId) {
  // If no popup is returned, the request is dropped.
  if (auto* popup = PopupManager::Instance->ShowPopup<EquipJewelPopup>("EquipJewelPopup"))
    popup->Show(type, instanceId);
}

COMPONENT(EquipJewelPopup)
