#include "ui/growth/JewelSlot.h"

#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"

void JewelSlot::show(const JewelProperty* jewel) {
  gradeColor->setSprite("UI_Frame",
                        GetItemFrameName(jewel ? static_cast<ItemGrade>(jewel->Grade) : ItemGrade::GRADE_1));
  gradeColor->tint = Color().fade(jewel ? 1 : 0.35f);
  icon->setSprite(jewel ? GetItemIconSprite(ItemType::JEWEL, static_cast<int32>(jewel->Type)) : nullptr);
}

std::string jewelTypeText(JewelType type) { return GetText("TEXT_JEWEL_" + nameOf(type)); }

std::string jewelNameText(const JewelProperty& jewel) {
  return GetText("TEXT_JEWEL_NAME", GetItemClassText(static_cast<ItemGrade>(jewel.Grade)),
                 jewelTypeText(jewel.Type));
}

std::string jewelAbilityText(const JewelProperty& jewel) {
  const JewelAbilityData* ability = tables().GetJewelAbilityData(jewel.Type, jewel.Id);
  return ability ? GetText(ability->DescAlias, jewel.OptionValue) : "-";
}

COMPONENT(JewelSlot)
