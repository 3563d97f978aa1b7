// A point in time as records store it: 100-nanosecond ticks since 0001-01-01 00:00:00, and the kind, which
// says if they are in UTC or in local time. Comparisons only look at the ticks.
#pragma once

#include <compare>
#include <string>

#include "base/Types.h"

enum class DateTimeKind : uint8 { Unspecified, Utc, Local, LocalAgain };
enum class Weekday { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

class DateTime {
 public:
  static constexpr int64 ticksPerSecond = 10'000'000;
  static constexpr int64 ticksPerMinute = 60 * ticksPerSecond;
  static constexpr int64 ticksPerHour = 60 * ticksPerMinute;
  static constexpr int64 ticksPerDay = 24 * ticksPerHour;

  constexpr DateTime() = default;
  constexpr explicit DateTime(int64 ticks, DateTimeKind kind = DateTimeKind::Unspecified)
      : ticks_(ticks), kind_(kind) {}
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
  static DateTime fromUnixSeconds(double seconds, DateTimeKind kind = DateTimeKind::Unspecified);

  constexpr int64 ticks() const { return ticks_; }
  constexpr DateTimeKind kind() const { return kind_; }

  int year() const;
  int month() const;
  int day() const;
  constexpr int hour() const { return static_cast<int>(ticks_ / ticksPerHour % 24); }
  constexpr int minute() const { return static_cast<int>(ticks_ / ticksPerMinute % 60); }
  constexpr int second() const { return static_cast<int>(ticks_ / ticksPerSecond % 60); }
  constexpr Weekday weekday() const { return static_cast<Weekday>((ticks_ / ticksPerDay + 1) % 7); }
  constexpr DateTime date() const { return DateTime(ticks_ - ticks_ % ticksPerDay, kind_); }

  // If the result is outside the range of DateTime, returns the first or the last possible point in time.
  DateTime addTicks(int64 ticks) const;
  DateTime addSeconds(double seconds) const;
  DateTime addMinutes(double minutes) const { return addSeconds(minutes * 60); }
  DateTime addHours(double hours) const { return addSeconds(hours * 3600); }
  DateTime addDays(double days) const { return addSeconds(days * 86400); }
  DateTime addMonths(int months) const;

  // Returns the seconds from the other point in time to this one. The result is negative if the other one is
  // later.
  constexpr double secondsSince(DateTime other) const {
    return static_cast<double>(ticks_ - other.ticks_) / ticksPerSecond;
  }

  std::string text() const;  // "2026-03-14 12:00:00"

  friend constexpr bool operator==(DateTime a, DateTime b) { return a.ticks_ == b.ticks_; }
  friend constexpr auto operator<=>(DateTime a, DateTime b) { return a.ticks_ <=> b.ticks_; }

 private:
  int64 ticks_ = 0;
  DateTimeKind kind_ = DateTimeKind::Unspecified;
};
