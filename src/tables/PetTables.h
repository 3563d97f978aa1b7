// Orbs (called rings in code), their collections, and pets.
#pragma once

#include "tables/Table.h"

TABLE_ROW(RingData, (int32, DataId), (std::string, IconImg), (std::string, NameAlias));
TABLE_ROW(RingCollectionData, (int32, Id, "data_id"), (::AbilityType, AbilityType), (int32, MaxLevel),
          (std::string, NameAlias),
          // Not used by the game:
          (::ContentsType, ContentsType), (int32, MapBeginId), (int32, MapEndId));
// A level costs RequiredCount copies of each ring in RingIdList. AbilityValue replaces the value of the level
// before.
TABLE_ROW(RingCollectionAbilityData, (int32, CollectionId), (int32, Level),
          (std::vector<int32>, RingIdList, "ring_id_{}", 4), (int32, RequiredCount), (double, AbilityValue));

// EquipAbilityInfo raises the player's rewards, HoldingAbilityInfo the hero's stats. In spite of its name,
// EquipAbilityInfo also counts for pets that the player owns, but hasn't equipped. Each level adds the
// bonus's LevelUpValue.
TABLE_ROW(PetData, (int32, Id, "data_id"), (std::string, NameAlias), (int32, OpenStageNo),
          (AbilityInfo, EquipAbilityInfo, "equip_ability_type", "equip_formula_type", "equip_ability_value"),
          (AbilityInfo, HoldingAbilityInfo, "holding_ability_type", "holding_formula_type",
           "holding_ability_value"),
          (double, EquipLevelUpValue, "equip_ability_levelup_value"),
          (double, HoldingLevelUpValue, "holding_ability_levelup_value"), (double, MoveSpeed),
          (int32, MaxLevel), (int32, CostGroceryId), (int32, BaseCost), (int32, LevelUpCost),
          (std::string, IconImg), (std::string, Template, "prefab"), (std::string, UITemplate, "ui_prefab"));

class PetTables {
 public:
  void read(TableReader& read);

  TableRows<RingData> GetRingDatas() const { return rings_.rows(); }
  const RingData& GetRingData(int32 id) const { return rings_.at(id); }
  TableRows<RingCollectionData> GetRingCollections() const { return collections_.rows(); }
  const RingCollectionData* GetRingCollectionData(int32 id) const { return collections_.find(id); }
  const RingCollectionAbilityData* GetRingCollectionAbilityData(int32 collectionId, int32 level) const {
    return collectionLevels_.find(collectionId, level);
  }

  TableRows<PetData> GetPetDatas() const { return pets_.rows(); }
  const PetData& GetPetData(int32 id) const { return pets_.at(id); }
  // Returns null if there is no such pet. Use this for ids that come from outside, such as an opponent's pet.
  const PetData* findPet(int32 id) const { return pets_.find(id); }

 private:
  Table<RingData, &RingData::DataId> rings_;
  Table<RingCollectionData, &RingCollectionData::Id> collections_;
  Table<RingCollectionAbilityData, &RingCollectionAbilityData::CollectionId,
        &RingCollectionAbilityData::Level>
      collectionLevels_;
  Table<PetData, &PetData::Id> pets_;
};
