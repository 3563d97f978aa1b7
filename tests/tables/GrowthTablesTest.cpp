#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(GrowthTables, haveAValueALevelForEachAbility) {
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

TEST(GrowthTables, swordsHaveAColumnEach) {
  CommonData tables = tablesOf({{DIMENSION_SWORD_ABILITY, "ability_1=5; ability_10=7\nability_10=8"}});
  EXPECT_EQ(tables.GetDimensionSwordAbilityData(10)->LevelValues, (std::vector{7.0, 8.0}));
  EXPECT_EQ(tables.GetDimensionSwordAbilityData(1)->LevelValues, (std::vector{5.0, 0.0}));
  EXPECT_EQ(tables.GetDimensionSwordAbilityData(0), nullptr);
  EXPECT_EQ(tables.GetDimensionSwordAbilityData(11), nullptr);
}

TEST(GrowthTables, levelsCostMoreAndMore) {
  EXPECT_EQ(levelUpCost(MedalInfoData{.BaseCost = 10, .LevelUpCost = 3}, 0), 10);
  EXPECT_EQ(levelUpCost(MedalInfoData{.BaseCost = 10, .LevelUpCost = 3}, 4), 22);
  EXPECT_EQ(levelUpCost(DimensionSwordInfoData{.LevelUpBaseCost = 10, .LevelUpCost = 2'000'000'000}, 2),
            4'000'000'010);
  EXPECT_EQ(levelUpCost(EquipmentCollectionData{.BaseCost = 0.5, .LevelUpCost = 1}, 1), 1.5);
}
