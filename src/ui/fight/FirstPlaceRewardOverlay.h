// The banner for the first place in a league, with its diamonds. It disappears by itself.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "ui/fight/OverlayMotion.h"

class FirstPlaceRewardOverlay : public View {
 public:
  void SetData();

 private:
  PARTS((Label, title, "Ribbon/Text"), (Label, rank), (Label, reward), (Image, mark))
  OverlayMotion motion_;
};
