// Runs slow jobs on a thread of its own, so that no frame waits for them: writing files, for example. The
// jobs run one after the other, in the order in which they were added. The destructor waits until all are
// done.
#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

class Worker {
 public:
  Worker() : thread_([this] { work(); }) {}
  ~Worker();

  void run(std::function<void()> job);

 private:
  void work();

  std::mutex mutex_;
  std::condition_variable changed_;
  std::deque<std::function<void()>> jobs_;  // the first one is running
  bool ending_ = false;
  std::thread thread_;
};
