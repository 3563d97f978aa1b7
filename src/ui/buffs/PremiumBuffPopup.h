// Shows for three seconds that a player has started a buff for the whole server.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Label.h"
#include "ui/fight/OverlayMotion.h"

class PremiumBuffPopup : public View {
 public:
  // If `dataId` is 0, the buff is a gift from the game.
  void SetData(int32 dataId, std::string_view userName);

 private:
  PARTS((Label, title), (Label, desc))
  OverlayMotion motion_;
};
