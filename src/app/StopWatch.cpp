#include "app/StopWatch.h"

#include <map>

#include "app/Application.h"

namespace {
struct Measured {
  double start = 0;
  int64 milliseconds = 0;
  bool running = true;
};
std::map<std::string, Measured> all;
}  // namespace

void StopWatch::Start(const std::string& label) {
  all.try_emplace(label, Measured{Application::clock().seconds()});
}
int64 StopWatch::Stop(const std::string& label) {
  auto found = all.find(label);
  if (found == all.end()) return 0;
  Measured& measured = found->second;
  if (std::exchange(measured.running, false))
    measured.milliseconds = static_cast<int64>((Application::clock().seconds() - measured.start) * 1000);
  return measured.milliseconds;
}
int64 StopWatch::StopPrint(const std::string& label) {
  int64 milliseconds = Stop(label);
  logInfo("{} ({}ms)", label, milliseconds);
  return milliseconds;
}
void StopWatch::Reset(const std::string& label) {
  if (auto found = all.find(label); found != all.end()) found->second = {0, 0, false};
}
void StopWatch::Remove(const std::string& label) { all.erase(label); }
