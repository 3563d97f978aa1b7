#include "base/Worker.h"

#include "base/Log.h"

Worker::~Worker() {
  {
    std::lock_guard lock(mutex_);
    ending_ = true;
  }
  changed_.notify_all();
  thread_.join();
}

void Worker::run(std::function<void()> job) {
  std::lock_guard lock(mutex_);
  jobs_.push_back(std::move(job));
  changed_.notify_all();
}

void Worker::work() {
  std::unique_lock lock(mutex_);
  while (true) {
    changed_.wait(lock, [&] { return ending_ || !jobs_.empty(); });
    if (jobs_.empty()) return;
    auto& job = jobs_.front();  // doesn't move when other jobs are added
    lock.unlock();
    try {
      job();
    } catch (const std::exception& error) {
      logError("error in background work: {}", error.what());
    }
    lock.lock();
    jobs_.pop_front();
  }
}
