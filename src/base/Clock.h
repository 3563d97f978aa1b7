// Where the time comes from. Nothing reads the system's clock directly, so that tests and fast runs decide
// how time passes.
#pragma once

#include <atomic>

#include "base/DateTime.h"

class Clock {
 public:
  virtual ~Clock() = default;
  virtual double seconds() const = 0;  // steady, since some moment before the program's first question
  virtual DateTime localTime() const = 0;
  virtual DateTime utcTime() const = 0;
  int64 zone() const;  // ticks that the local time is ahead just now
};

class SystemClock : public Clock {
 public:
  double seconds() const override;
  DateTime localTime() const override;
  DateTime utcTime() const override;
};

// Stands still until it is stepped. Any thread may read it.
class SteppedClock : public Clock {
 public:
  explicit SteppedClock(DateTime start = DateTime(2026, 3, 14, 12), int64 zone = 0)
      : start_(start), zone_(zone) {}
  void step(double seconds) { seconds_ = seconds_ + seconds; }  // one thread steps
  double seconds() const override { return seconds_; }
  DateTime localTime() const override { return start_.addSeconds(seconds_); }
  DateTime utcTime() const override { return localTime().addTicks(-zone_); }

 private:
  DateTime start_;
  int64 zone_;
  std::atomic<double> seconds_ = 0;
};
