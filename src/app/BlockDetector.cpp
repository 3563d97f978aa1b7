#include "app/BlockDetector.h"

#include <condition_variable>

namespace {
constexpr double restartPeriod = 2, longestStall = 5;  // seconds
}

void BlockDetector::Init() {
  restartedAt_ = clock_.seconds();
  timer_ = std::jthread([this](std::stop_token stop) {
    std::mutex asleep;
    std::unique_lock lock(asleep);
    std::condition_variable_any alarm;
    while (!stop.stop_requested()) {
      check();
      alarm.wait_for(lock, stop, std::chrono::seconds(1), [] { return false; });
    }
  });
  IsInitialized = true;
}

void BlockDetector::frame() {
  interval_ += engine().time.realDelta;
  if (interval_ <= restartPeriod) return;
  interval_ -= restartPeriod;
  std::lock_guard lock(mutex_);
  restartedAt_ = clock_.seconds();
}

double BlockDetector::elapsed() {
  std::lock_guard lock(mutex_);
  return clock_.seconds() - restartedAt_;
}

void BlockDetector::check() {
  std::lock_guard lock(mutex_);
  if (clock_.seconds() - restartedAt_ > longestStall) restartedAt_ = clock_.seconds();
}
