// Speed lines that cross the upper half of the screen from the right.
#pragma once

#include <vector>

#include "engine/Node.h"

class MovingLineEffect : public Component {
 public:
  bool Scrolling = false;
  void HideEffect();  // stops, and takes the lines away: until then they stay where their way ends

  void frame() override;

 private:
  Routine addLine(double delay);

  float untilMore_ = 0;
  std::vector<Weak<Node>> lines_;
};
