// Where the game's dates and times come from. Fast runs and many tests use a SteppedClock, so that they
// decide how time passes.
#pragma once

#include <atomic>

#include "base/DateTime.h"

class Clock {
 public:
  virtual ~Clock() = default;
  virtual double seconds() const = 0;  // never goes back; only differences matter
  virtual DateTime localTime() const = 0;
  virtual DateTime utcTime() const = 0;
  int64 zone() const;  // ticks that local time is ahead of UTC now
};

class SystemClock : public Clock {
 public:
  double seconds() const override;
  DateTime localTime() const override;
  DateTime utcTime() const override;
};

// A clock that only moves when step() is called. Any thread may read it.
class SteppedClock : public Clock {
 public:
  explicit SteppedClock(DateTime start = DateTime(2026, 3, 14, 12), int64 zone = 0)
      : start_(start), zone_(zone) {}
  void step(double seconds) { seconds_ = seconds_ + seconds; }  // only one thread may call this
  double seconds() const override { return seconds_; }
  DateTime localTime() const override { return start_.addSeconds(seconds_); }
  DateTime utcTime() const override { return localTime().addTicks(-zone_); }

 private:
  DateTime start_;
  int64 zone_;
  std::atomic<double> seconds_ = 0;
};
