// Named timers for whoever wants to know how long something takes.
#pragma once

#include <string>

#include "base/Types.h"

namespace StopWatch {
void Start(const std::string& label);  // one that is known already is left alone
// Milliseconds since the start; the label keeps them until it is removed. 0 for an unknown one.
int64 Stop(const std::string& label);
int64 StopPrint(const std::string& label);  // and a line in the log
void Reset(const std::string& label);
void Remove(const std::string& label);
}  // namespace StopWatch
