// Watches from a thread of its own whether frames keep coming. Frames restart its stopwatch every two
// seconds; when they have not for five, the watcher does. It tells nobody.
#pragma once

#include <mutex>
#include <thread>

#include "app/SingletonObject.h"
#include "base/Clock.h"

class BlockDetector : public SingletonObject<BlockDetector> {
 public:
  explicit BlockDetector(const Clock& clock) : clock_(clock) {}

  double elapsed();  // seconds since the last restart
  void check();      // what the watcher does each second

  void Init() override;
  void Release() override { timer_ = {}; }
  void frame() override;

 private:
  const Clock& clock_;
  std::mutex mutex_;  // of the stopwatch
  double restartedAt_ = 0;
  double interval_ = 0;  // of frames, since they restarted it
  std::jthread timer_;
};
