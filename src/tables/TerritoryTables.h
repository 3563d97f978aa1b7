// The player's territory: its buildings, and the soldiers who are hired there.
#pragma once

#include "tables/Table.h"

// One level of a building, and what it takes. Building 1 is the castle.
TABLE_ROW(TerritoryData, (int32, BuildingId), (int32, Level), (std::string, NameAlias),
          (std::string, IconImg), (std::string, NpcPortraits), (LeagueType, League),
          // For the castle itself: so many buildings.
          (int32, RequiredCastleLevel, "castle_level"),
          (std::vector<int32>, PrecedingBuildingIdList, "pre_building_id_{}", 2),
          (std::vector<int32>, PrecedingBuildingLevelList, "pre_building_level_{}", 2),
          (AbilityFormulaType, FormulaType), (::AbilityType, AbilityType), (double, AbilityValue),
          // Diamonds, both.
          (int32, PriceValue), (int32, TaxRewardPerMinute, "tax_reward_per_min"));

// Prices are paid in gold. LevelUpAbilityRatio and LevelUpPenetration come with each level, the first as a
// share of the soldier's damage and critical damage, the second in 1/100.
TABLE_ROW(TerritorySoldierData, (int32, DataId), (int32, CreatureId), (int32, OpenStageNo),
          // That he must have to be raised.
          (int32, EquipmentCollectionId, "equipment_collection"), (double, EmploymentPrice),
          (int32, MaxLevel), (double, LevelUpPriceRatio, "levelup_price_ratio"),
          (double, LevelUpAbilityRatio, "levelup_ability_ratio"),
          (double, LevelUpPenetration, "level_up_pen"));
// What the step up from a level costs.
double soldierLevelUpCost(const TerritorySoldierData& soldier, int32 level);

// Comes when the levels of all soldiers add up to LevelSum.
TABLE_ROW(TerritorySoldierMasteryData, (int32, LevelSum), (::ContentsType, ContentsType),
          (::AbilityInfo, AbilityInfo, "ability_type", "formula_type", "ability_value"),
          (std::string, NameAlias));

class TerritoryTables {
 public:
  void read(TableReader& read);

  const TerritoryData* GetTerritoryData(int32 buildingId, int32 level) const {
    return buildings_.find(buildingId, level);
  }
  // Buildings are numbered from 1 on.
  int32 GetTerritoryBuildingCount() const { return static_cast<int32>(buildings_.groups()); }

  const TerritorySoldierData* GetTerritorySoldierData(int32 id) const { return soldiers_.find(id); }
  TableRows<TerritorySoldierData> GetTerritorySoldierDatas() const { return soldiers_.rows(); }
  int32 GetTerritorySoldierDataCount() const { return static_cast<int32>(soldiers_.rows().size()); }
  // By rising LevelSum.
  TableRows<TerritorySoldierMasteryData> GetTerritorySoldierMasteryDatas() const { return masteries_.rows(); }

 private:
  Table<TerritoryData, &TerritoryData::BuildingId, &TerritoryData::Level> buildings_;
  Table<TerritorySoldierData, &TerritorySoldierData::DataId> soldiers_;
  Table<TerritorySoldierMasteryData> masteries_;
};
