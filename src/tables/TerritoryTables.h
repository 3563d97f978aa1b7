// The player's territory: its buildings, and the soldiers who are hired there.
#pragma once

#include "tables/Table.h"

// A level of a building, and its requirements. Building 1 is the castle.
TABLE_ROW(TerritoryData, (int32, BuildingId), (int32, Level), (std::string, NameAlias),
          (std::string, IconImg), (std::string, NpcPortraits), (LeagueType, League),
          // The castle's level that the building needs. For the castle itself: the number of buildings
          // needed.
          (int32, RequiredCastleLevel, "castle_level"),
          (std::vector<int32>, PrecedingBuildingIdList, "pre_building_id_{}", 2),
          (std::vector<int32>, PrecedingBuildingLevelList, "pre_building_level_{}", 2),
          (AbilityFormulaType, FormulaType), (::AbilityType, AbilityType), (double, AbilityValue),
          // The price and the taxes are in diamonds.
          (int32, PriceValue), (int32, TaxRewardPerMinute, "tax_reward_per_min"),
          // Not used by the game:
          (ItemType, PriceType), (int32, PriceDataId));

// Prices are in gold. Each level raises the soldier's damage and critical damage by the share
// LevelUpAbilityRatio, and the penetration by LevelUpPenetration percent. strengthOf() applies both twice: a
// share of 0.1 gives 21% more damage.
TABLE_ROW(TerritorySoldierData, (int32, DataId), (int32, CreatureId), (int32, OpenStageNo),
          // The equipment collection that the player needs to train the soldier.
          (int32, EquipmentCollectionId, "equipment_collection"), (double, EmploymentPrice),
          (int32, MaxLevel), (double, LevelUpPriceRatio, "levelup_price_ratio"),
          (double, LevelUpAbilityRatio, "levelup_ability_ratio"),
          (double, LevelUpPenetration, "level_up_pen"));
// Returns the cost of the soldier's next level.
double soldierLevelUpCost(const TerritorySoldierData& soldier, int32 level);

// A bonus for the player when the levels of all soldiers add up to LevelSum or more.
TABLE_ROW(TerritorySoldierMasteryData, (int32, LevelSum), (::ContentsType, ContentsType),
          (::AbilityInfo, AbilityInfo, "ability_type", "formula_type", "ability_value"),
          (std::string, NameAlias));

class TerritoryTables {
 public:
  void read(TableReader& read);

  const TerritoryData* GetTerritoryData(int32 buildingId, int32 level) const {
    return buildings_.find(buildingId, level);
  }
  // Buildings are numbered from 1.
  int32 GetTerritoryBuildingCount() const { return static_cast<int32>(buildings_.groups()); }

  const TerritorySoldierData* GetTerritorySoldierData(int32 id) const { return soldiers_.find(id); }
  TableRows<TerritorySoldierData> GetTerritorySoldierDatas() const { return soldiers_.rows(); }
  int32 GetTerritorySoldierDataCount() const { return static_cast<int32>(soldiers_.rows().size()); }
  // Returns all rows, sorted by LevelSum.
  TableRows<TerritorySoldierMasteryData> GetTerritorySoldierMasteryDatas() const { return masteries_.rows(); }

 private:
  Table<TerritoryData, &TerritoryData::BuildingId, &TerritoryData::Level> buildings_;
  Table<TerritorySoldierData, &TerritorySoldierData::DataId> soldiers_;
  Table<TerritorySoldierMasteryData> masteries_;
};
