// A slot that stands in a template and shows now this thing, now that one, in the frame of its class.
//
//   <ItemFrame2 name="piece" class="ItemFrame"/>
//   piece->show(slotOf(row, 3));
#pragma once

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "widgets/ItemSlot.h"

class ItemFrame : public View {
 public:
  // Its icon, grade and count. What the player hasn't got is `covered`.
  void show(const ItemSlot& slot, bool covered = false);

  PARTS((Image, frame, ""), (Image, icon, "ItemIcon"), (Label, grade, "Grade"), (Label, count, "Count"),
        (Node, mask, "Mask"))
};
