// Recognizes the second tap of a double tap. In a list whose rows disappear when they are tapped, the second
// tap would buy or answer the next row, which has moved under the player's finger.
//
//   row.refuse->clicked = [this, &row] { if (!doubleTap_.isSecond(*row.refuse)) refuse(); };
#pragma once

#include <utility>

#include "engine/Engine.h"

class DoubleTap {
 public:
  // Returns whether the last call was for the same button, less than half a second ago.
  bool isSecond(const Component& button) {
    const double now = button.engine().time.realNow;
    const bool same = std::exchange(button_, &button) == &button;
    return now - std::exchange(last_, now) < 0.5 && same;
  }

 private:
  const Component* button_ = nullptr;  // only compared: the button may no longer exist
  double last_ = 0;
};
