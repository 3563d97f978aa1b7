// Lists whose rows disappear when they are answered need this: the next row is then under the player's
// finger, and the second tap of a double tap would answer it unseen.
//
//   if (!doubleTap_.isSecond(engine())) send(request);
#pragma once

#include <utility>

#include "engine/Engine.h"

class DoubleTap {
 public:
  // Returns whether the last call was less than half a second ago.
  bool isSecond(const Engine& engine) {
    return engine.time.realNow - std::exchange(last_, engine.time.realNow) < 0.5;
  }

 private:
  double last_ = -1;
};
