// Waits for other threads and programs, also on a slow machine.
#pragma once

#include <chrono>
#include <thread>

// Waits in real time until the condition is true. Returns false if it isn't after some minutes.
template <class Condition>
bool eventually(Condition condition) {
  using Clock = std::chrono::steady_clock;
  for (auto end = Clock::now() + std::chrono::minutes(3); !condition();) {
    if (Clock::now() > end) return false;
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return true;
}
