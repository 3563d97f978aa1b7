#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(TerritoryTables, countBuildingsThatCanStand) {
  CommonData tables = tablesOf({{TERRITORY,
                                 "building_id=1; level=1; available=y\n"
                                 "building_id=1; level=2; available=y; pre_building_level_1=3\n"
                                 "building_id=2; level=1; available=n"}});
  EXPECT_EQ(tables.GetTerritoryBuildingCount(), 1);
  EXPECT_TRUE(tables.GetTerritoryData(1, 2)->PrecedingBuildingIdList.empty());
  EXPECT_EQ(tables.GetTerritoryData(2, 1), nullptr);
  EXPECT_EQ(tablesOf({}).GetTerritoryBuildingCount(), 0);
}

TEST(TerritoryTables, soldiersCostMoreAndMore) {
  TerritorySoldierData soldier{.EmploymentPrice = 100, .LevelUpPriceRatio = 1.5};
  EXPECT_EQ(soldierLevelUpCost(soldier, 0), 150);
  EXPECT_EQ(soldierLevelUpCost(soldier, 4), 759.375);
}
