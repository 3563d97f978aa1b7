#include "tables/EquipmentTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void EquipmentTables::read(TableReader& read) {
  read(EQUIPMENT, equipment_, available | grouped);
  read(EQUIPMENT_ENHANCEMENT_PROB, probs_);
  read(EQUIPMENT_UPGRADE_ABILITY, upgrades_, firstWins);
  read(EQUIPMENT_UPGRADE_HOLDING_ABILITY, holdingUpgrades_, firstWins);
  read(EQUIPMENT_COLLECTION, collections_, available | grouped);
  read(EQUIPMENT_COLLECTION_UPGRADE_ABILITY, collectionUpgrades_, firstWins);
}

const EquipmentData* EquipmentTables::GetEquipmentData(int32 id) const {
  for (const auto& [type, name] : members<EquipmentType>())
    if (auto* equipment = equipment_.find(type, CreatureType::KNIGHT, id)) return equipment;
  return nullptr;
}

EquipmentValues EquipmentTables::GetEquipmentValues(const EquipmentData& equipment, int32 step) const {
  EquipmentValues values = {equipment.EquipValue, equipment.HoldingValue};
  if (step < 1) return values;
  if (auto* upgrade = GetEquipmentUpgradeAbility(equipment.UpgradeId)) {
    if (step > std::ssize(upgrade->EquipValueList)) return {};
    values.Equip = levelValue(upgrade->EquipValueList, step);
  }
  if (auto* upgrade = GetEquipmentUpgradeHoldingAbility(equipment.UpgradeId)) {
    if (step > std::ssize(upgrade->HoldingValueList)) return {};
    values.Holding = levelValue(upgrade->HoldingValueList, step);
  }
  return values;
}

double EquipmentTables::GetEquipmentCollectionValue(const EquipmentCollectionData& collection, int32 pieces,
                                                    int32 level) const {
  if (pieces < 1) return 0;
  auto* upgrade = GetEquipmentCollectionUpgradeAbility(collection.Type, collection.Id);
  return level >= 1 && upgrade ? levelValue(upgrade->AbilityValueList, level)
                               : levelValue(collection.AbilityValueList, pieces);
}
