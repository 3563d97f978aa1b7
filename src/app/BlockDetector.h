// Checks on its own thread whether frames keep coming. Frames restart its stopwatch every two seconds. If
// they haven't done so for five seconds, the detector restarts it itself. It reports nothing.
#pragma once

#include <mutex>
#include <thread>

#include "app/SingletonObject.h"
#include "base/Clock.h"

class BlockDetector : public SingletonObject<BlockDetector> {
 public:
  explicit BlockDetector(const Clock& clock) : clock_(clock) {}

  double elapsed();  // seconds since the last restart
  void check();      // called by the thread each second

  void Init() override;
  void Release() override { timer_ = {}; }
  void frame() override;

 private:
  const Clock& clock_;
  std::mutex mutex_;  // protects the stopwatch
  double restartedAt_ = 0;
  double interval_ = 0;  // seconds between frames since the last restart
  std::jthread timer_;
};
