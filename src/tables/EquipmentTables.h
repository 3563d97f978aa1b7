// What heroes wear.
#pragma once

#include "tables/Table.h"

// One ability is raised by wearing a piece, the other by owning it.
TABLE_ROW(EquipmentData, (::EquipmentType, EquipmentType), (int32, Id, "data_id"),
          (::CreatureType, CreatureType), (ItemGrade, Grade), (bool, OneHand),
          (AbilityFormulaType, FormulaType), (::AbilityType, AbilityType),
          (AbilityFormulaType, HoldingFormulaType), (::AbilityType, HoldingAbilityType), (double, EquipValue),
          (double, HoldingValue), (int32, UpgradeId), (int32, BaseCost), (int32, LevelUpCost, "levelup_cost"),
          (std::string, IconImg), (std::string, NameAlias));

class EquipmentTables {
 public:
  void read(TableReader& read);

  TableRows<EquipmentData> GetEquipmentData(EquipmentType type) const { return equipment_.rows(type); }
  TableRows<EquipmentData> GetEquipmentData(EquipmentType type, CreatureType creature) const {
    return equipment_.rows(type, creature);
  }
  const EquipmentData* GetEquipmentData(EquipmentType type, CreatureType creature, int32 id) const {
    return equipment_.find(type, creature, id);
  }
  const EquipmentData* GetEquipmentData(int32 id) const;  // of the player's hero

 private:
  Table<EquipmentData, &EquipmentData::EquipmentType, &EquipmentData::CreatureType, &EquipmentData::Id>
      equipment_;
};
