// How often something may happen: so many times within so many seconds.
//
//   Pace newAccounts{2000, 3600};
//   if (!newAccounts.admits(world.now())) throw Refusal{ERROR};
#pragma once

#include <cmath>
#include <deque>

#include "base/DateTime.h"

class Pace {
 public:
  Pace(std::size_t times, double seconds) : times_(times), seconds_(seconds) {}

  bool admits(DateTime now) {
    // Moments ahead of now are from before the clock was set back.
    std::erase_if(admitted_, [&](DateTime at) { return std::abs(now.secondsSince(at)) >= seconds_; });
    if (admitted_.size() >= times_) return false;
    admitted_.push_back(now);
    return true;
  }

 private:
  std::size_t times_;
  double seconds_;
  std::deque<DateTime> admitted_;
};
