// Shows the diamonds for a rival who was beaten for the first time, and disappears by itself.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Label.h"
#include "ui/fight/OverlayMotion.h"

class BossKillReward : public NonStackPopup {
 public:
  static void Show();
  void shown() override;

 private:
  PARTS((Label, title), (Label, rewardValue))
  OverlayMotion motion_;
};
