// The choice of x1, x10 or x100 levels at once, which this device remembers.
#pragma once

#include "widgets/TabStrip.h"

class StepStrip {
 public:
  // `place` is one of Reserved::Int. `changed` runs after the player has chosen.
  void setUp(TabStrip& tabs, int place, std::function<void()> changed);
  int step() const { return factor() == 0 ? 1 : factor() == 1 ? 10 : 100; }
  // A hold buys more and more in single steps, and the chosen step otherwise.
  int countFor(int held) const { return factor() == 0 ? held : step(); }

 private:
  int factor() const;
  int place_ = 0;
};
