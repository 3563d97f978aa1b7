// The equipment of heroes, its enhancement, and the equipment collections.
#pragma once

#include "tables/Table.h"

// Wearing a piece raises one ability, and owning it raises another.
TABLE_ROW(EquipmentData, (::EquipmentType, EquipmentType), (int32, Id, "data_id"),
          (::CreatureType, CreatureType), (ItemGrade, Grade), (bool, OneHand),
          (AbilityFormulaType, FormulaType), (::AbilityType, AbilityType),
          (AbilityFormulaType, HoldingFormulaType), (::AbilityType, HoldingAbilityType), (double, EquipValue),
          (double, HoldingValue), (int32, UpgradeId), (std::string, IconImg), (std::string, NameAlias),
          // Not used by the game:
          (int32, BaseCost), (int32, LevelUpCost, "levelup_cost"));
struct EquipmentValues {
  double Equip = 0, Holding = 0;
};

// The chance of reaching a step, in 1/1000.
TABLE_ROW(EquipmentEnhancementProbData, (int32, Step), (int32, Prob, "enhancement_prob"));

// A piece's bonus at each enhancement step from 1 on: while it is worn, and while it is owned. Id is the
// piece's UpgradeId.
TABLE_ROW(EquipmentUpgradeAbilityData, (int32, Id, "data_id"),
          (std::vector<double>, EquipValueList, "e_{}", 100));
TABLE_ROW(EquipmentUpgradeHoldingAbilityData, (int32, Id, "data_id"),
          (std::vector<double>, HoldingValueList, "h_{}", 100));

TABLE_ROW(EquipmentCollectionData, (CollectionType, Type), (int32, Id, "data_id"), (ItemGrade, Grade),
          (int32, AchievementId), (std::vector<int32>, EquipmentIdList, "piece_{}", 5),
          // The step that a piece must have reached to count.
          (int32, EnhancementStep), (::AbilityType, AbilityType),
          // The bonus for one piece that counts, for two pieces, and so on.
          (std::vector<double>, AbilityValueList, "value_{}", 5), (int32, LevelUpItemId, "levelup_item_id"),
          (double, BaseCost), (double, LevelUpCost), (int32, CostumeId));
TABLE_ROW(EquipmentCollectionUpgradeAbilityData, (CollectionType, Type), (int32, Id, "data_id"),
          (std::vector<double>, AbilityValueList, "level_{}", 100));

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
  const EquipmentData* GetEquipmentData(int32 id) const;  // for the player's hero

  const EquipmentEnhancementProbData& GetEquipmentEnhancementProbData(int32 step) const {
    return probs_.at(step);
  }
  const EquipmentUpgradeAbilityData* GetEquipmentUpgradeAbility(int32 upgradeId) const {
    return upgrades_.find(upgradeId);
  }
  const EquipmentUpgradeHoldingAbilityData* GetEquipmentUpgradeHoldingAbility(int32 upgradeId) const {
    return holdingUpgrades_.find(upgradeId);
  }
  // Returns the values of a piece at this step. All are 0 if one of its lists is too short.
  EquipmentValues GetEquipmentValues(const EquipmentData& equipment, int32 step) const;

  TableRows<EquipmentCollectionData> GetEquipmentCollections(CollectionType type) const {
    return collections_.rows(type);
  }
  const EquipmentCollectionData* GetEquipmentCollectionData(CollectionType type, int32 id) const {
    return collections_.find(type, id);
  }
  const EquipmentCollectionUpgradeAbilityData* GetEquipmentCollectionUpgradeAbility(CollectionType type,
                                                                                    int32 id) const {
    return collectionUpgrades_.find(type, id);
  }
  // Returns the bonus of a collection. Before the first level, it depends on the number of pieces that count.
  double GetEquipmentCollectionValue(const EquipmentCollectionData& collection, int32 pieces,
                                     int32 level) const;

 private:
  Table<EquipmentData, &EquipmentData::EquipmentType, &EquipmentData::CreatureType, &EquipmentData::Id>
      equipment_;
  Table<EquipmentEnhancementProbData, &EquipmentEnhancementProbData::Step> probs_;
  Table<EquipmentUpgradeAbilityData, &EquipmentUpgradeAbilityData::Id> upgrades_;
  Table<EquipmentUpgradeHoldingAbilityData, &EquipmentUpgradeHoldingAbilityData::Id> holdingUpgrades_;
  Table<EquipmentCollectionData, &EquipmentCollectionData::Type, &EquipmentCollectionData::Id> collections_;
  Table<EquipmentCollectionUpgradeAbilityData, &EquipmentCollectionUpgradeAbilityData::Type,
        &EquipmentCollectionUpgradeAbilityData::Id>
      collectionUpgrades_;
};
