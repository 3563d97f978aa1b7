#include <gtest/gtest.h>

#include "base/DateTime.h"

TEST(DateTime, countsTicksFromTheFirstDay) {
  EXPECT_EQ(DateTime(1, 1, 1).ticks(), 0);
  DateTime moment(2026, 3, 14, 15, 9, 26);
  EXPECT_EQ(moment.ticks(), 639'090'977'660'000'000);
  EXPECT_EQ(moment.text(), "2026-03-14 15:09:26");
  EXPECT_EQ(moment.weekday(), Weekday::Saturday);
  EXPECT_EQ(moment.date(), DateTime(2026, 3, 14));
}

TEST(DateTime, staysInTheCalendar) {
  EXPECT_EQ(DateTime(2024, 1, 31).addMonths(1), DateTime(2024, 2, 29));
  EXPECT_EQ(DateTime(2024, 2, 29).addMonths(12), DateTime(2025, 2, 28));
  EXPECT_EQ(DateTime(2024, 1, 1).addSeconds(-1e30), DateTime());
  EXPECT_EQ(DateTime(2024, 1, 1).addDays(1e30).year(), 9999);
}
