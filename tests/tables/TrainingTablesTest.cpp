#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(TrainingTables, haveValuesFromLevelOneOn) {
  CommonData tables = tablesOf({{TRAINING_ABILITY, "damage=5; hp=7\ndamage=6"}});
  EXPECT_EQ(tables.GetTrainingAbilityData(AbilityType::DAMAGE, 1), 5);
  EXPECT_EQ(tables.GetTrainingAbilityData(AbilityType::HP, 2), 0);
  for (int32 level : {0, 3, -2147483647 - 1})
    EXPECT_THROW(tables.GetTrainingAbilityData(AbilityType::DAMAGE, level), std::out_of_range) << level;
  EXPECT_THROW(tables.GetTrainingAbilityData(AbilityType::DEFENSE, 1), std::out_of_range);
}
