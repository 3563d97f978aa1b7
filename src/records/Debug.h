// The diagnostic log of the data that server and client share. Nothing is printed or written unless logEnable
// is set. Its files are in the folders log and error_log, below the folder in which the program runs.
#pragma once

#include <atomic>
#include <string_view>

class Debug {
 public:
  struct Place {
    const char *file, *function;
    int line;
  };
#define CALLER Place place = {__builtin_FILE(), __builtin_FUNCTION(), __builtin_LINE()}

  static inline std::atomic<bool> logEnable = false;
  static inline std::atomic<bool> writeConsole = true;

  // With `write`, the line names its place in the code, and is also printed if writeConsole is set. Without
  // it, the line only goes into the log file.
  static void Log(std::string_view content, bool write, CALLER);
  static void LogError(std::string_view content, CALLER);
  static void Save();

#undef CALLER
};
