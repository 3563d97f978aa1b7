#include "app/StopWatch.h"

#include "app/Application.h"

void StopWatch::Start(const std::string& label) {
  Instance->elapseds_.try_emplace(label, Measured{Application::clock().seconds()});
}
int64 StopWatch::Stop(const std::string& label) {
  auto found = Instance->elapseds_.find(label);
  if (found == Instance->elapseds_.end()) return 0;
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
  if (auto found = Instance->elapseds_.find(label); found != Instance->elapseds_.end())
    found->second = {0, 0, false};
}
void StopWatch::Remove(const std::string& label) { Instance->elapseds_.erase(label); }
