// Lines that move quickly across the upper half of the screen from the right.
#pragma once

#include <vector>

#include "engine/Node.h"

class MovingLineEffect : public Component {
 public:
  bool Scrolling = false;
  void HideEffect();  // ends the effect and removes all lines: they don't remove themselves

  void frame() override;

 private:
  Routine addLine(double delay);

  float untilMore_ = 0;
  std::vector<Weak<Node>> lines_;
};
