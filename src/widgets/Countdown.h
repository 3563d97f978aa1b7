// Shows the time that is left until something, as "02:05:09".
//
//   refill->left = [] { return nextRefill.secondsSince(serverTime()); };
//   refill->over = [this] { dirty(); };
#pragma once

#include <functional>
#include <string>

#include "engine/Node.h"

// Returns "02:05:09". Days are written as hours.
std::string timeText(double seconds);
// Returns "02:05:09", or "3d 02:05:09" from one day on.
std::string durationText(double seconds);

class Countdown : public Component {
 public:
  std::function<double()> left;  // seconds
  std::function<void()> over;    // called when the time runs out

  void frame() override;

 private:
  int shown_ = -1;
};
