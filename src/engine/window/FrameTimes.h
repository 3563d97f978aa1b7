// Collects how long one part of each frame took, in milliseconds. It only counts how often each time occurs,
// so many frames need little memory.
#pragma once

#include <cmath>
#include <ctime>
#include <map>

#include "base/Types.h"

class FrameTimes {
 public:
  void add(double milliseconds) {
    ++count_;
    sum_ += milliseconds;
    ++hundredths_[std::llround(milliseconds * 100)];
  }

  double mean() const { return count_ ? sum_ / static_cast<double>(count_) : 0; }
  // Returns the time that only one frame in a hundred exceeds.
  double percentile99() const {
    int64 longer = count_ / 100;
    for (auto time = hundredths_.rbegin(); time != hundredths_.rend(); ++time)
      if ((longer -= time->second) < 0) return static_cast<double>(time->first) / 100;
    return 0;
  }

 private:
  int64 count_ = 0;
  double sum_ = 0;
  std::map<int64, int64> hundredths_;  // the number of frames by their time, in hundredths of a millisecond
};

// Returns the CPU time that this thread has used so far. Other programs hardly change it.
inline double workedMilliseconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}
