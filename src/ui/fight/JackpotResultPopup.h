// Shows the diamonds of a jackpot and disappears by itself.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Label.h"
#include "ui/fight/OverlayMotion.h"

class JackpotResultPopup : public NonStackPopup {
 public:
  void SetData(int32 ratio, int64 rewardValue);

 private:
  PARTS((Label, ratioDesc), (Label, rewardText))
  OverlayMotion motion_;
};
