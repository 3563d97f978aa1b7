// The choice between x1, x10 and x100 levels at once. It is saved on this device.
#pragma once

#include "widgets/TabStrip.h"

class StepStrip : public TabStrip {
 public:
  // Loads the last choice, and saves each new one at `place`, an index of Reserved::Int.
  void rememberAt(int place);
  int step() const;
  // Returns how many levels the next step of a held button buys. With x1, the number grows while the button
  // is held. Otherwise, it is always the chosen number.
  int countFor(int held) const { return step() == 1 ? held : step(); }

 private:
  int place_ = 0;
};
