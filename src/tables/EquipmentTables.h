// What heroes wear, how it is enhanced, and its collections.
#pragma once

#include "tables/Table.h"

// One ability is raised by wearing a piece, the other by owning it.
TABLE_ROW(EquipmentData, (::EquipmentType, EquipmentType), (int32, Id, "data_id"),
          (::CreatureType, CreatureType), (ItemGrade, Grade), (bool, OneHand),
          (AbilityFormulaType, FormulaType), (::AbilityType, AbilityType),
          (AbilityFormulaType, HoldingFormulaType), (::AbilityType, HoldingAbilityType), (double, EquipValue),
          (double, HoldingValue), (int32, UpgradeId), (int32, BaseCost), (int32, LevelUpCost, "levelup_cost"),
          (std::string, IconImg), (std::string, NameAlias));
struct EquipmentValues {
  double Equip = 0, Holding = 0;
};

// The chance in 1/1000 of reaching a step.
TABLE_ROW(EquipmentEnhancementProbData, (int32, Step), (int32, Prob, "enhancement_prob"));

// What the pieces with this UpgradeId give at the steps from 1 on.
TABLE_ROW(EquipmentUpgradeAbilityData, (int32, Id, "data_id"),
          (std::vector<double>, EquipValueList, "e_{}", 100));
TABLE_ROW(EquipmentUpgradeHoldingAbilityData, (int32, Id, "data_id"),
          (std::vector<double>, HoldingValueList, "h_{}", 100));

TABLE_ROW(EquipmentCollectionData, (CollectionType, Type), (int32, Id, "data_id"), (ItemGrade, Grade),
          (int32, AchievementId), (std::vector<int32>, EquipmentIdList, "piece_{}", 5),
          // That a piece must have reached to count.
          (int32, EnhancementStep), (::AbilityType, AbilityType),
          // For one piece that counts, for two, ...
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
  const EquipmentData* GetEquipmentData(int32 id) const;  // of the player's hero

  const EquipmentEnhancementProbData& GetEquipmentEnhancementProbData(int32 step) const {
    return probs_.at(step);
  }
  const EquipmentUpgradeAbilityData* GetEquipmentUpgradeAbility(int32 upgradeId) const {
    return upgrades_.find(upgradeId);
  }
  const EquipmentUpgradeHoldingAbilityData* GetEquipmentUpgradeHoldingAbility(int32 upgradeId) const {
    return holdingUpgrades_.find(upgradeId);
  }
  // What a piece gives at its step; nothing at all when one of its lists ends before.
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
  // What a collection gives at its level with so many pieces that count.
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
