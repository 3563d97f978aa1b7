#include <gtest/gtest.h>

#include "support/TableFixture.h"

namespace {

std::string rowsOf(int count, const std::string& row) {
  std::string rows;
  for (int i = 0; i < count; ++i) rows += row + "\n";
  return rows;
}

}  // namespace

TEST(LevelTables, experienceGoesOnFromTableToTable) {
  CommonData tables = tablesOf({{LEVEL_EXP, rowsOf(9'999, "require_exp=2")},
                                {LEVEL_EXP_2, rowsOf(10'001, "require_exp=3")},
                                {LEVEL_EXP_3, "require_exp=5"},
                                {LEVEL_EXP_4, "require_exp=7"}});
  EXPECT_EQ(tables.GetLevelTotalEXP(0), 0);
  EXPECT_EQ(tables.GetLevelTotalEXP(9'999), 19'998);
  EXPECT_THROW(tables.GetLevelTotalEXP(10'000), std::out_of_range);
  EXPECT_EQ(tables.GetLevelTotalEXP(10'001), 20'001);
  EXPECT_EQ(tables.GetLevelRequireEXP(20'001), 3);
  EXPECT_THROW(tables.GetLevelTotalEXP(20'002), std::out_of_range);
  EXPECT_EQ(tables.GetLevelTotalEXP(30'001), 19'998 + 30'003 + 5 + 7);
}

TEST(LevelTables, eachRowHasACoefficientForEachRange) {
  CommonData tables = tablesOf({{LEVEL_EXP_CALCULATION,
                                 "level_ranege_2=1.5; level_ranege_3=2\n"
                                 "level_ranege_2=3; level_ranege_3=4"}});
  auto coefficients = [&](LevelRange range) {
    return tables.GetLevelExpCalculationData(range)->levelCalculationForExp;
  };
  EXPECT_EQ(coefficients(LevelRange::LEVEL_RANEGE_2), (std::vector{1.5, 3.0}));
  EXPECT_EQ(coefficients(LevelRange::LEVEL_RANEGE_3), (std::vector{2.0, 4.0}));
}

TEST(LevelTables, statsGrowByHundreds) {
  std::string rows =
      "stat_type=STR; max_level=250; base_value=10; lv100_bouns_ratio=2; level_up_value_1=1; "
      "level_up_value_2=3";
  for (const auto& [type, name] : members<StatType>())
    if (type != StatType::STR) rows += "\nstat_type=" + std::string(name) + "; base_value=4";
  CommonData tables = tablesOf({{LEVEL_STAT, rows}});
  const struct {
    int32 level;
    double value;
  } cases[] = {{0, 10}, {1, 11}, {99, 109}, {100, 224}, {101, 227}, {199, 521}, {200, 1048}, {250, 1198}};
  for (const auto& [level, value] : cases)
    EXPECT_EQ(tables.GetLevelStatValue(StatType::STR, level), value) << level;
  EXPECT_EQ(tables.GetLevelStatValue(StatType::INT4, 0), 4);
  EXPECT_THROW(tables.GetLevelStatValue(StatType::INT4, 1), std::out_of_range);
  EXPECT_THROW(tables.GetLevelStatValue(StatType::STR, -1), std::out_of_range);
}

TEST(LevelTables, refuseStatsWithoutACurve) {
  for (const char* row : {"stat_type=STR; base_value=1", "stat_type=STR; max_level=1",
                          "stat_type=STR; max_level=2000000000; level_up_value_1=1"})
    EXPECT_THROW(tablesOf({{LEVEL_STAT, row}}), TableError) << row;
}

TEST(LevelTables, abilitiesGrowInPartsOfEqualLength) {
  const char* steps =
      "; available=y; creature_type=KNIGHT; base_value=5; level_up_value_1=1; "
      "level_up_value_2=2; level_up_value_3=3; level_up_value_4=4";
  auto row = [&](const char* start) { return start + std::string(steps) + "\n"; };
  CommonData tables = tablesOf(
      {{LEVEL_ABILITY, row("ability_type=DAMAGE; max_level=1000") + row("ability_type=HP; max_level=1002") +
                           row("ability_type=GOLD; max_level=3") +
                           row("ability_type=CRITICAL_PROB; max_level=1000") +
                           "ability_type=EXP; available=y; creature_type=KNIGHT; "
                           "max_level=10; base_value=5"}});
  using enum AbilityType;
  const struct {
    AbilityType ability;
    int32 level;
    double value;
  } cases[] = {
      {DAMAGE, 0, 5},       {DAMAGE, 250, 255},   {DAMAGE, 251, 257},        {DAMAGE, 600, 1055},
      {DAMAGE, 1000, 2505}, {DAMAGE, 2000, 2505}, {HP, 1002, 2513},          {GOLD, 3, 8},
      {GOLD, 0, 5},         {EXP, 7, 5},          {CRITICAL_PROB, 600, 605}, {DEFENSE, 7, 0},
  };
  for (const auto& [ability, level, value] : cases)
    EXPECT_EQ(tables.GetLevelAbilityValue(CreatureType::KNIGHT, ability, level), value)
        << nameOf(ability) << " " << level;
}

TEST(LevelTables, goldForTheNextLevelOfAnAbility) {
  using enum AbilityType;
  const struct {
    AbilityType ability;
    int32 level;
    double cost;
  } cases[] = {
      {DAMAGE, 0, 10.0151},
      {DAMAGE, 9, 100.152},
      {HP, 999, 10035.2},
      {DAMAGE, 49'999, 5.8144e33},
      {DAMAGE, 50'000, 5.8185e33},
      {DAMAGE, 99'999, 6.158530386274744e46},
      {DAMAGE, 100'000, 6.1622e46},
      {EXP, 0, 10},
      {EXP, 99'999, 1e66},
      {EXP, 100'000, 1.0007341e66},
      {CRITICAL_PROB, 0, 1},
      {CRITICAL_DAMAGE, 0, 10.0151},
      {CRITICAL_DAMAGE_2, 0, 10},
      {CRITICAL_DAMAGE_21, 0, 1e20},
      {CRITICAL_DAMAGE_2, 9, 16221.8},
      {CRITICAL_DAMAGE_14, 99, 4.18794e29},
  };
  for (const auto& [ability, level, cost] : cases)
    EXPECT_NEAR(LevelTables::GetLevelAbilityCost(ability, level) / cost, 1, 2e-5)
        << nameOf(ability) << " " << level;
}
