// Shows what the player has just won in a challenge: a promotion or a dimension. It disappears by itself.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "ui/fight/OverlayMotion.h"

class PromotionCelebration : public View {
 public:
  void SetData();

 private:
  PARTS((Label, title, "Ribbon/Text"), (Label, rank), (Label, ability), (Image, mark))
  OverlayMotion motion_;
};
