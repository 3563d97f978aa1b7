// The program's log: one line for each message, on the standard error stream. Any thread may write.
#pragma once

#include <fmt/format.h>

#include <functional>
#include <string>
#include <string_view>

#include "base/Types.h"

enum class LogLevel { Info, Warning, Error };

void writeLog(LogLevel level, std::string_view line);

template <class... Args>
void logInfo(fmt::format_string<Args...> format, Args&&... args) {
  writeLog(LogLevel::Info, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void logWarning(fmt::format_string<Args...> format, Args&&... args) {
  writeLog(LogLevel::Warning, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void logError(fmt::format_string<Args...> format, Args&&... args) {
  writeLog(LogLevel::Error, fmt::format(format, std::forward<Args>(args)...));
}

// Returns how many errors were logged since the program began, including those that a LogCapture took.
int loggedErrors();

// Without a LogCapture, info lines are written only after logVerbosely(true).
void logVerbosely(bool verbose);

// While this object exists, log lines go to `take` instead of the standard error stream.
class LogCapture {
 public:
  explicit LogCapture(std::function<void(LogLevel, std::string_view)> take);
  ~LogCapture();
  LogCapture(const LogCapture&) = delete;

 private:
  std::function<void(LogLevel, std::string_view)> before_;
};
