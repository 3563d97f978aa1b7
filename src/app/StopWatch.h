// Named timers for whoever wants to know how long something takes.
#pragma once

#include <map>
#include <string>

#include "app/SingletonObject.h"

class StopWatch : public SingletonObject<StopWatch> {
 public:
  static void Start(const std::string& label);  // one that is known already is left alone
  // Milliseconds since the start; the label keeps them until it is removed. 0 for an unknown one.
  static int64 Stop(const std::string& label);
  static int64 StopPrint(const std::string& label);  // and a line in the log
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
