#include "base/DateTime.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <cmath>

namespace {
using namespace std::chrono;

constexpr int64 daysToUnix = 719'162;                  // from 0001-01-01 to 1970-01-01
constexpr int64 maxTicks = 3'155'378'975'999'999'999;  // the last tick of the year 9999

year_month_day calendar(int64 ticks) { return sys_days(days(ticks / DateTime::ticksPerDay - daysToUnix)); }
int64 ticksOf(year_month_day date) {
  return (sys_days(date).time_since_epoch().count() + daysToUnix) * DateTime::ticksPerDay;
}
}  // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second)
    : ticks_(ticksOf(std::chrono::year(year) / month / day) + hour * ticksPerHour + minute * ticksPerMinute +
             second * ticksPerSecond) {}

DateTime DateTime::fromUnixSeconds(double seconds, DateTimeKind kind) {
  return DateTime(daysToUnix * ticksPerDay, kind).addSeconds(seconds);
}

int DateTime::year() const { return int(calendar(ticks_).year()); }
int DateTime::month() const { return static_cast<int>(unsigned(calendar(ticks_).month())); }
int DateTime::day() const { return static_cast<int>(unsigned(calendar(ticks_).day())); }

DateTime DateTime::addTicks(int64 ticks) const {
  int64 sum = 0;
  if (__builtin_add_overflow(ticks_, ticks, &sum)) sum = ticks > 0 ? maxTicks : 0;
  return DateTime(std::clamp<int64>(sum, 0, maxTicks), kind_);
}
DateTime DateTime::addSeconds(double seconds) const {
  double ticks = std::round(seconds * ticksPerSecond);
  if (std::isnan(ticks)) return *this;
  return addTicks(static_cast<int64>(std::clamp(ticks, -4e18, 4e18)));
}
DateTime DateTime::addMonths(int months) const {
  year_month_day date = calendar(ticks_) + std::chrono::months(months);
  if (!date.ok()) date = date.year() / date.month() / last;
  return DateTime(std::clamp<int64>(ticksOf(date) + ticks_ % ticksPerDay, 0, maxTicks), kind_);
}

std::string DateTime::text() const {
  return fmt::format("{:04}-{:02}-{:02} {:02}:{:02}:{:02}", year(), month(), day(), hour(), minute(),
                     second());
}
