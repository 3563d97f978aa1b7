#include <gtest/gtest.h>

#include "TableFixture.h"

TEST(GrowthTables, HaveAValueALevelForEachAbility) {
  CommonData tables =
      tablesOf({{ARTIFACT_ABILITY, "damage=1.5; artifact_enhancement_prob=3\ndamage=2; hp=7"}});
  EXPECT_EQ(tables.GetArtifactAbilityDatas().size(), 8);
  EXPECT_EQ(tables.GetArtifactAbilityData(AbilityType::DAMAGE).LevelValues, (std::vector{1.5, 2.0}));
  const auto& chances = tables.GetArtifactAbilityData(AbilityType::ARTIFACT_ENHANCEMENT_PROB).LevelValues;
  EXPECT_EQ(chances, (std::vector{3.0, 0.0}));
  EXPECT_EQ(levelValue(chances, 1), 3);
  EXPECT_EQ(levelValue(chances, 0), 0);
  EXPECT_EQ(levelValue(chances, 3), 0);
  EXPECT_THROW(tables.GetArtifactAbilityData(AbilityType::CRITICAL_RESIST), std::out_of_range);
}
