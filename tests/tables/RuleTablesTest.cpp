#include <gtest/gtest.h>

#include "base/Log.h"
#include "base/Parallel.h"
#include "support/TableFixture.h"

TEST(RuleTables, turnIntoWholeNumbersAndDates) {
  CommonData tables = tablesOf({{RULE_SERVER,
                                 "id_alias=COST; value=1\n"
                                 "id_alias=COST; value=-2.9\n"
                                 "id_alias=HUGE; value=3e9\n"
                                 "id_alias=END; value=250131\n"
                                 "id_alias=OLD; value=991231\n"
                                 "id_alias=LATER; value=311231\n"
                                 "id_alias=NO_DAY; value=250230\n"
                                 "id_alias=UPPER_CRITICAL_DAMAGE_19; value=2.7\n"
                                 "id_alias=UPPER_CRITICAL_DAMAGE_20; value=4e12"}});
  EXPECT_EQ(tables.GetRuleServer("COST"), -2.9);
  EXPECT_EQ(tables.GetRuleServer("NONE"), 0);
  EXPECT_EQ(tables.ruleInt("COST"), -2);
  EXPECT_EQ(tables.ruleInt("HUGE"), -2147483648);
  EXPECT_EQ(tables.GetRuleServerDate("END"), DateTime(2025, 1, 31));
  EXPECT_EQ(tables.GetRuleServerDate("OLD"), DateTime(1999, 12, 31));
  EXPECT_EQ(tables.GetRuleServerDate("LATER"), DateTime(2031, 12, 31));
  for (const char* key : {"NO_DAY", "COST", "HUGE", "NONE"})
    EXPECT_FALSE(tables.GetRuleServerDate(key)) << key;
  EXPECT_EQ(tables.GetUpperCriticalDamageMultiple(AbilityType::CRITICAL_DAMAGE_20), 2);
  EXPECT_EQ(tables.GetUpperCriticalDamageMultiple(AbilityType::CRITICAL_DAMAGE_21), 4e12);
  EXPECT_EQ(tables.GetUpperCriticalDamageMultiple(AbilityType::CRITICAL_DAMAGE), 0);
}

TEST(RuleTables, logAMissingRuleOnce) {
  std::vector<std::string> lines;
  const LogCapture log([&](LogLevel, std::string_view line) { lines.emplace_back(line); });
  CommonData tables = tablesOf({});
  for (int reads = 0; reads < 2; ++reads) EXPECT_EQ(tables.GetRuleServer("FORGOTTEN"), 0);
  EXPECT_EQ(lines, std::vector<std::string>{"GetRuleServer: key not found, alias:FORGOTTEN"});
}

// The game and its server share the tables.
TEST(RuleTables, canBeReadByTwoThreads) {
  constexpr int rules = 1000;
  int lines = 0;
  const LogCapture log([&](LogLevel, std::string_view) { ++lines; });
  const CommonData tables = tablesOf({});
  inParallel(2, [&](std::size_t) {
    for (int i = 0; i < rules; ++i) tables.GetRuleServer("FORGOTTEN_" + std::to_string(i));
  });
  EXPECT_EQ(lines, rules);
}
