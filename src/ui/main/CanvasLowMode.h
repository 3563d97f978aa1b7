// Power saving: the fight continues without pictures and sounds, and a dark screen shows the gains. Holding a
// finger on it for a second returns to the game.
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
