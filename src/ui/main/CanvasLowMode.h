// Power saving: the fight goes on unseen and unheard, and a dark screen tells what it has brought. A finger
// that stays on it for a second brings the game back.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "widgets/UIPointerEvent.h"

class CanvasLowMode : public View {
 public:
  void SetState(bool alive);

  void created() override;
  void shown() override;
  void fixedStep() override;

 private:
  PARTS((UIPointerEvent, screen), (Node, blinking), (Label, state), (Slider, timerSlider), (Label, totalTime),
        (Label, monsterKillPerMin), (Label, totalDiamond), (Label, totalGold), (Label, totalExp))

  void blink();
  void writeTotals();
  void followHold();

  bool touch_ = false;
  double timer_ = 0, touchTimer_ = 0, infoUpdateTime_ = 0;  // seconds
};
