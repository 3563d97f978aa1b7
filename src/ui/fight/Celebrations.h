// Banners for what a player reaches only now and then. They go by themselves.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "records/GameEnums.h"
#include "ui/fight/OverlayMotion.h"

class FirstPlaceRewardOverlay : public View {
 public:
  void SetData();

 private:
  PARTS((Label, title, "Ribbon/Text"), (Label, rank), (Label, reward), (Image, mark))
  OverlayMotion motion_;
};

// What the challenge that has just been won has brought: a rank of the army, or a dimension.
class PromotionCelebration : public View {
 public:
  void SetData();

 private:
  PARTS((Label, title, "Ribbon/Text"), (Label, rank), (Label, ability), (Image, mark))
  OverlayMotion motion_;
};

class JackpotResultPopup : public NonStackPopup {
 public:
  void SetData(int32 ratio, int64 rewardValue);

 private:
  PARTS((Label, ratioDesc), (Label, rewardText))
  OverlayMotion motion_;
};
