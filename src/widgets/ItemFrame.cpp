/*
 * Copies an ItemSlot into the parts of the template; a slot without a grade gets an empty grade
 * text.
 */
#include "widgets/ItemFrame.h"

#include "app/Items.h"
#include "engine/Templates.h"

void ItemFrame::show(const ItemSlot& slot, bool covered) {
  frame->setSprite("UI_Common", GetItemFrameName(slot.grade));
  icon->setSprite(slot.icon);
  grade->setText(slot.grade == ItemGrade::GRADE_None ? "" : GetItemGradeChar(slot.grade));
  count->setText(slot.count);
  mask->setActive(covered);
}

COMPONENT(ItemFrame)
