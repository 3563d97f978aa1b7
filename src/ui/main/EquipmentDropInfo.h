// The notice of a piece of equipment that the player has been given. It pops up, fades and is gone.
#pragma once

#include "engine/Label.h"
#include "engine/View.h"
#include "ui/main/OverlayMotion.h"

class EquipmentDropInfo : public View {
 public:
  void Show(int32 id, int32 count, bool bgVisible);

 private:
  PARTS((Node, bg), (Node, iconPos), (Label, nameText))
  OverlayMotion motion_;
};
