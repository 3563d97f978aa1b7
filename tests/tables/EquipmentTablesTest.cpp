#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(EquipmentTables, piecesByIdAreThoseOfTheHero) {
  CommonData tables =
      tablesOf({{EQUIPMENT,
                 "data_id=7; available=y; equipment_type=RING; creature_type=ROGUE; grade=GRADE_2\n"
                 "data_id=7; available=y; equipment_type=SHIELD; creature_type=KNIGHT\n"
                 "data_id=8; available=y; equipment_type=RING; creature_type=ROGUE"}});
  EXPECT_EQ(tables.GetEquipmentData(7)->EquipmentType, EquipmentType::SHIELD);
  EXPECT_EQ(tables.GetEquipmentData(8), nullptr);
  EXPECT_TRUE(tables.GetEquipmentData(EquipmentType::RING, CreatureType::ROGUE, 8));
}

TEST(EquipmentTables, enhancedPieces) {
  CommonData tables = tablesOf({{EQUIPMENT_UPGRADE_ABILITY, "data_id=1; e_1=10; e_2=20; e_3=30"},
                                {EQUIPMENT_UPGRADE_HOLDING_ABILITY, "data_id=1; h_1=1; h_2=2"}});
  const struct {
    int32 upgradeId, step;
    double equip, holding;
  } cases[] = {{1, 0, 5, 0.5}, {1, 1, 10, 1}, {1, 2, 20, 2}, {1, 3, 0, 0}, {1, 4, 0, 0}, {2, 3, 5, 0.5}};
  for (const auto& [upgradeId, step, equip, holding] : cases) {
    EquipmentData piece{.EquipValue = 5, .HoldingValue = 0.5, .UpgradeId = upgradeId};
    EquipmentValues values = tables.GetEquipmentValues(piece, step);
    EXPECT_EQ(values.Equip, equip) << upgradeId << " " << step;
    EXPECT_EQ(values.Holding, holding) << upgradeId << " " << step;
  }
}

TEST(EquipmentTables, collectionsCountTheirPiecesUntilTheyAreRaised) {
  CommonData tables = tablesOf(
      {{EQUIPMENT_COLLECTION_UPGRADE_ABILITY, "type=ACCESSORY; data_id=1; level_1=100; level_2=200"}});
  const struct {
    int32 pieces, level;
    double value;
  } cases[] = {{0, 0, 0}, {1, 0, 2.5}, {2, 0, 4}, {3, 0, 0}, {0, 2, 0}, {1, 1, 100}, {2, 2, 200}};
  for (const auto& [pieces, level, value] : cases) {
    EquipmentCollectionData collection{
        .Type = CollectionType::ACCESSORY, .Id = 1, .AbilityValueList = {2.5, 4}};
    EXPECT_EQ(tables.GetEquipmentCollectionValue(collection, pieces, level), value) << pieces << " " << level;
  }
}
