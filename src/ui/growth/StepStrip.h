// The choice of x1, x10 or x100 levels at once, which this device remembers.
#pragma once

#include "widgets/TabStrip.h"

class StepStrip : public TabStrip {
 public:
  // `place` is one of Reserved::Int. `changed` runs after the player has chosen.
  void rememberAt(int place, std::function<void()> changed);
  int step() const;
  // A hold buys more and more in single steps, and the chosen step otherwise.
  int countFor(int held) const { return step() == 1 ? held : step(); }

 private:
  int place_ = 0;
};
