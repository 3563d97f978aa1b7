#include <gtest/gtest.h>

#include <cmath>

#include "base/Format.h"
#include "base/NumberText.h"
#include "base/Text.h"

ENUM(Metal, int32, IRON, GOLD)

TEST(Format, numbers) {
  const struct {
    FormatValue number;
    const char* format;
    const char* text;
  } cases[] = {
      {1234567.8, "N0", "1,234,568"},
      {1234.5, "N2", "1,234.50"},
      {0.125, "N2", "0.13"},
      {2.675, "N2", "2.68"},  // rounds the number as it is written, not its binary value
      {-0.05, "N1", "-0.1"},
      {-0.04, "N1", "0.0"},
      {9.996, "F2", "10.00"},
      {1234.5, "F1", "1234.5"},
      {0.5, "N0", "1"},
      {2.5, "#,##0", "3"},
      {-1500, "#,##0", "-1,500"},
      {0, "#,##0", "0"},
      {9007199254740993, "N0", "9,007,199,254,740,993"},
      {1.5e20, "N0", "150,000,000,000,000,000,000"},
      {7, "D2", "07"},
      {123, "D2", "123"},
      {7, "00", "07"},
      {3.14159, "0.0000", "3.1416"},
      {12.0, "#0.#", "12"},
      {12.25, "#0.#", "12.3"},
      {0.1 + 0.2, "", "0.3"},
      {100.0, "", "100"},
      {0.00012, "", "0.00012"},
      {0.0000015, "", "1.5E-06"},
      {123456789012345.0, "", "123456789012345"},
      {1e15, "", "1E+15"},
      {-1.25e300, "", "-1.25E+300"},
      {0.99F, "", "0.99"},
      {0.0, "", "0"},
      {std::nan(""), "N0", "NaN"},
      {-INFINITY, "", "-Infinity"},
      {uint8{200}, "", "200"},
  };
  for (const auto& [number, format, text] : cases) EXPECT_EQ(numberText(number, format), text) << format;
}

TEST(Format, placeholdersTakeValuesAndLeaveTheRest) {
  EXPECT_EQ(formatText("{1}: {0:N0} ({0})", 1234.5, Text("Kim")), "Kim: 1,235 (1234.5)");
  EXPECT_EQ(formatText("{0}, {1}", Metal::GOLD, std::string("x")), "GOLD, x");
  EXPECT_EQ(formatText("{b}{0}{/b} {2} {", 1, 2), "{b}1{/b} {2} {");
  EXPECT_EQ(formatText("no value"), "no value");
}

TEST(Format, lengthInUtf16) { EXPECT_EQ(utf16Length("a\u00e9\ud55c\U0001F600"), 5); }

TEST(NumberText, namesTheTwoHighestGroups) {
  const struct {
    double value;
    const char *letters, *korean;
  } cases[] = {
      {0, "0", "0"},
      {0.999, "0", "0"},
      {999.9, "999", "999"},
      {1000, "1A", "1000"},
      {1001, "1A 1", "1001"},
      {1500, "1A 500", "1500"},
      {12345, "12A 345", "1만 2345"},
      {999999, "999A 999", "99만 9999"},
      {1e6, "1B", "100만"},
      {1234567, "1B 234A", "123만 4567"},
      {1e9, "1C", "10억"},
      {1234567890123, "1D 234C", "1조 2345억"},
      {1e15, "1E", "1000조"},
      {5e104, "500AH", "5안"},
  };
  for (const auto& [value, letters, korean] : cases) {
    EXPECT_EQ(ToUnitString(value), letters);
    EXPECT_EQ(ToUnitString(value, NumberUnits::Korean), korean);
  }
  EXPECT_EQ(ToUnitString(-1500), "-1A 500");
  EXPECT_LT(ToUnitString(1e300).size(), sizeof "999AH 999AG");
}

TEST(NumberText, money) {
  EXPECT_EQ(ToMoneyString(1234567), "1,234,567");
  EXPECT_EQ(ToMoneyString(-1500.2), "-1,500");
}
