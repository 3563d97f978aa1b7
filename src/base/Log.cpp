#include "base/Log.h"

#include <atomic>
#include <cstdio>
#include <mutex>
#include <utility>

namespace {
std::mutex mutex;
std::function<void(LogLevel, std::string_view)> sink;
std::atomic<int> errors = 0;
std::atomic<bool> verbose = false;
}  // namespace

void writeLog(LogLevel level, std::string_view line) {
  if (level == LogLevel::Error) ++errors;
  std::lock_guard lock(mutex);
  if (sink) return sink(level, line);
  if (level == LogLevel::Info && !verbose) return;
  static constexpr const char* names[] = {"info", "warning", "error"};
  // Unlike fmt::print, fputs() doesn't throw if the log is a file on a full disk.
  std::fputs(fmt::format("{}: {}\n", names[static_cast<int>(level)], line).c_str(), stderr);
}

int loggedErrors() { return errors; }
void logVerbosely(bool on) { verbose = on; }

LogCapture::LogCapture(std::function<void(LogLevel, std::string_view)> take) {
  std::lock_guard lock(mutex);
  before_ = std::exchange(sink, std::move(take));
}
LogCapture::~LogCapture() {
  std::lock_guard lock(mutex);
  sink = std::move(before_);
}
