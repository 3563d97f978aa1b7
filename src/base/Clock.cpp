#include "base/Clock.h"

#include <chrono>
#include <cmath>
#include <ctime>

int64 Clock::zone() const {
  constexpr double minute = 60;  // the clock is read twice, so differences are rounded to minutes
  const double minutes = std::round(localTime().secondsSince(utcTime()) / minute);
  return static_cast<int64>(minutes * minute) * DateTime::ticksPerSecond;
}

double SystemClock::seconds() const {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
DateTime SystemClock::utcTime() const {
  auto now = std::chrono::system_clock::now().time_since_epoch();
  return DateTime::fromUnixSeconds(std::chrono::duration<double>(now).count(), DateTimeKind::Utc);
}
DateTime SystemClock::localTime() const {
  std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  return DateTime(utcTime().ticks() + local.tm_gmtoff * DateTime::ticksPerSecond, DateTimeKind::Local);
}
