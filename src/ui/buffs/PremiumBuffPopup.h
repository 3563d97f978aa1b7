// Tells for three seconds that somebody has started the buff of the whole server, and is gone.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Label.h"
#include "ui/fight/OverlayMotion.h"

class PremiumBuffPopup : public View {
 public:
  // Without a product's id it is a gift of the house.
  void SetData(int32 dataId, std::string_view userName);

 private:
  PARTS((Label, title), (Label, desc))
  OverlayMotion motion_;
};
