#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(MasteryTables, groupsHaveTheirNodes) {
  CommonData tables = tablesOf({{MASTERY,
                                 "group_id=1; data_id=1; available=y; max_level=10\n"
                                 "group_id=1; data_id=2; available=n; max_level=30\n"
                                 "group_id=2; data_id=1; available=y; max_level=5"}});
  EXPECT_EQ(tables.TotalMasteryLevel(), 15);
  EXPECT_EQ(tables.GetMasteryCount(), 2);
  EXPECT_EQ(tables.GetMasteryData(2, 1)->MaxLevel, 5);
  EXPECT_EQ(tables.GetMasteryData(1, 2), nullptr);
}

TEST(MasteryTables, heroesRaiseTheLimitOfTheirPassives) {
  CommonData tables = tablesOf({{HERO_TRANSCENDENCE,
                                 "hero_id=1; level=1; m_l=100; m_ps_l=10\n"
                                 "hero_id=1; level=2; m_l=200; m_ps_l=20\n"
                                 "hero_id=1; level=3; m_l=300; m_ps_l=30\n"
                                 "hero_id=2; level=2; m_l=300; m_ps_l=30"}});
  const struct {
    int32 level, limit, next;
  } cases[] = {{0, 10, 200}, {150, 10, 200}, {199, 10, 200}, {200, 20, 300}, {299, 20, 300}, {300, 30, 0}};
  for (const auto& [level, limit, next] : cases) {
    EXPECT_EQ(tables.GetCurrentMaxPassiveSkill(1, level), limit) << level;
    EXPECT_EQ(tables.GetNextHeroLevelToExpandPassiveSkillMaxLevel(1, level), next) << level;
  }
  EXPECT_EQ(tables.GetCurrentMaxPassiveSkill(3, 100), 0);
  EXPECT_THROW(tables.GetCurrentMaxPassiveSkill(2, 100), std::out_of_range);
}

TEST(MasteryTables, passivesMultiplyTheValueOfTheirLevel) {
  CommonData tables =
      tablesOf({{HERO_PASSIVE,
                 "creature_id=1; passive_id=9; ability_type=HP; ability_value=2\n"
                 "creature_id=1; passive_id=8; ability_type=HP; ability_value=3; whole_class=y"},
                {HERO_PASSIVE_ABILITY, "ability_type=HP; v_1=1; v_2=1.5\nability_type=HP; whole=y; v_1=10"}});
  EXPECT_EQ(tables.GetHeroPassiveData(1, 0), nullptr);
  EXPECT_EQ(tables.GetHeroPassiveData(1, 3), nullptr);
  const HeroPassiveData &first = *tables.GetHeroPassiveData(1, 1), &second = *tables.GetHeroPassiveData(1, 2);
  EXPECT_EQ(tables.GetHeroPassiveValue(first, 0), 0);
  EXPECT_EQ(tables.GetHeroPassiveValue(first, 2), 3);
  EXPECT_EQ(tables.GetHeroPassiveValue(first, 3), 0);
  EXPECT_EQ(tables.GetHeroPassiveValue(second, 1), 30);
}
