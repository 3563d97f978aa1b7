// Named timers for measuring how long something takes.
#pragma once

#include <map>
#include <string>

#include "app/SingletonObject.h"

class StopWatch : public SingletonObject<StopWatch> {
 public:
  static void Start(const std::string& label);  // does nothing if the label is already known
  // Returns the milliseconds from Start() to the first Stop(), or 0 for an unknown label.
  static int64 Stop(const std::string& label);
  static int64 StopPrint(const std::string& label);  // also writes a line to the log
  static void Reset(const std::string& label);
  static void Remove(const std::string& label);

 private:
  struct Measured {
    double start = 0;
    int64 milliseconds = 0;
    bool running = true;
  };
  std::map<std::string, Measured> elapseds_;
};
