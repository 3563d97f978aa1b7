// Shows a piece of equipment that the player has just received, and disappears by itself.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Label.h"
#include "ui/fight/OverlayMotion.h"

class EquipmentDropInfo : public View {
 public:
  void Show(int32 id, int32 count, bool bgVisible);

 private:
  PARTS((Node, bg), (Node, iconPos), (Label, nameText))
  OverlayMotion motion_;
};
