// The time that is left until something, in whole seconds.
//
//   refill->left = [] { return nextRefill.secondsSince(DataServer::Instance->ServerTime()); };
//   refill->over = [this] { dirty(); };
#pragma once

#include <functional>
#include <string>

#include "engine/Node.h"

// "02:05:09"; days count as hours.
std::string timeText(double seconds);
// The same below a day, and "3d 02:05:09" from there on.
std::string durationText(double seconds);

class Countdown : public Component {
 public:
  std::function<double()> left;  // seconds
  std::function<void()> over;    // once, when nothing is left

  void frame() override;

 private:
  int shown_ = -1;
};
