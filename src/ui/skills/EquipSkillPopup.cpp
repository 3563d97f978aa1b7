#include "ui/skills/EquipSkillPopup.h"

#include "engine/Templates.h"
#include "player/equipment/SkillSlots.h"

void EquipSkillPopup::Show(SkillType type, int32 skillId) {
  auto* popup = PopupManager::Instance->ShowPopup<EquipSkillPopup>("EquipSkillPopup");
  popup->skillType_ = type;
  popup->selectedSkillId_ = skillId;
  popup->dirty();
}

void EquipSkillPopup::created() {
  itemList->tapped = [this](int slot) { changeSkill(slot); };
}

void EquipSkillPopup::redraw() {
  if (const SkillData* skill = tables().GetSkillData(skillType_, CreatureType::KNIGHT, selectedSkillId_))
    chosen->show(slotOf(*skill));
  itemList->show(store(), skillType_);
  itemList->showLocks();
}

void EquipSkillPopup::changeSkill(int slot) {
  if (!isSkillSlotOpen(slot)) return;
  if (skillInSlot(store(), skillType_, chosenDeck(store(), skillType_), slot) > 0)
    return player().ChangeSkillSlot(skillType_, 0, slot);
  player().ChangeSkillSlot(skillType_, selectedSkillId_, slot);
  toast("TEXT_NOTIFICATION_EQUIP_SKILL");
  Hide();
}

COMPONENT(EquipSkillPopup)
