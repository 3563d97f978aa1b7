// A slot in a template that can show different things, each in the frame of its class.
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
  // Shows icon, grade and count. `covered` is for things that the player doesn't own.
  void show(const ItemSlot& slot, bool covered = false);

  PARTS((Image, frame, ""), (Image, icon, "ItemIcon"), (Label, grade, "Grade"), (Label, count, "Count"),
        (Node, mask, "Mask"))
};
