// The choice between x1, x10 and x100 levels at once. It is saved on this device.
#pragma once

#include "widgets/TabStrip.h"

class StepStrip : public TabStrip {
 public:
  // `place` is an index of Reserved::Int. `changed` is called after the player has chosen.
  void rememberAt(int place, std::function<void()> changed);
  int step() const;
  // With x1, a held button buys more and more levels at once. Otherwise, each step has the chosen size.
  int countFor(int held) const { return step() == 1 ? held : step(); }

 private:
  int place_ = 0;
};
