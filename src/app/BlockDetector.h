// Measures how long the game hangs, with a stopwatch that running frames restart every two seconds. If no
// frame has done so for five seconds, a thread of this class restarts it. Only tests read the time: the game
// doesn't report hangs.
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
  double interval_ = 0;  // counts the seconds up to the next restart by frame()
  std::jthread timer_;
};
