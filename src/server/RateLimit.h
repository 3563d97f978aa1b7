// Limits how often something may happen: `times` at once, and then as often again within each `seconds`.
// After a refusal, the next try can succeed a moment later.
//
//   RateLimit newAccounts{2000, 3600};
//   if (!newAccounts.admits(world.now())) throw Refusal{ERROR};
#pragma once

#include <algorithm>
#include <cmath>

#include "base/DateTime.h"

class RateLimit {
 public:
  RateLimit(double times, double seconds) : times_(times), perSecond_(times / seconds) {}

  bool admits(DateTime now) {
    // The last time is ahead of `now` if the clock was set back since.
    used_ = std::max(0., used_ - perSecond_ * std::abs(now.secondsSince(std::exchange(last_, now))));
    if (used_ + 1 > times_) return false;
    ++used_;
    return true;
  }

 private:
  double times_, perSecond_, used_ = 0;
  DateTime last_;
};
