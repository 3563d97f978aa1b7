// Limits how often something may happen: up to `times` times in a row. After that, it becomes possible again
// little by little. After `seconds`, all `times` are available again.
//
//   RateLimit newAccounts{2000, 3600};
//   if (!newAccounts.admits(world.now())) throw Refusal{ERROR};
#pragma once

#include <algorithm>

#include "base/DateTime.h"

class RateLimit {
 public:
  RateLimit(double times, double seconds) : times_(times), perSecond_(times / seconds) {}

  bool admits(DateTime now) {
    used_ = std::max(0., used_ - perSecond_ * now.secondsSince(std::exchange(last_, now)));
    if (used_ + 1 > times_) return false;
    ++used_;
    return true;
  }

 private:
  double times_, perSecond_, used_ = 0;
  DateTime last_;
};
