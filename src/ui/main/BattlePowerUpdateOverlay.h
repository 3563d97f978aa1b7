// Shows for a moment that the hero has become stronger: the battle power counts up, with the gain below it.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Label.h"

class BattlePowerUpdateOverlay : public View {
 public:
  void SetData(double prevPower, double nextPower);
  void frame() override;

 private:
  PARTS((Label, curPower), (Label, powerDiff))
  double counted_ = 0, nextPower_ = 0, time_ = 0;
};
