// The levels of the player's buildings, what their next levels need, the taxes that they pay, and the
// strength of the soldiers.
//
//   if (const TerritoryData* next = nextLevelOf(farmBuilding); next && needsOf(*next).areMet())
//     player().LevelUpBuilding(farmBuilding, next->Level);
#pragma once

#include <optional>
#include <vector>

#include "player/Price.h"
#include "tables/CreatureTables.h"
#include "tables/TerritoryTables.h"

constexpr int32 castleBuilding = 1, farmBuilding = 2;
constexpr int32 highestBuildingLevel = 4;

int32 buildingLevel(int32 building);  // 0 if it hasn't been built
// Returns the table's row for the building's level, or for the first level if the building hasn't been built.
const TerritoryData* buildingRow(int32 building);
const TerritoryData* nextLevelOf(int32 building);  // null at the highest level
inline Price priceOf(const TerritoryData& level) { return diamonds(level.PriceValue); }

// What is still missing for a level, apart from the price. The castle needs a league and a number of
// buildings. Other buildings need levels of the castle and of certain buildings; LevelUpBuilding() checks
// their league.
struct BuildingNeeds {
  struct Building {
    int32 id, level;
  };
  std::optional<LeagueType> league;
  int32 buildingCount = 0;
  std::vector<Building> buildings;

  bool areMet() const { return !league && buildingCount == 0 && buildings.empty(); }
};
BuildingNeeds needsOf(const TerritoryData& level);

bool IsBuildingOpenable(int32 building);
// Whether the building can be built or levelled up now, including its price.
bool isBuildingReady(int32 building);
// Returns the cheapest of the buildings that the player may build now, or, if `anew` is false, of the levels
// for those that stand. Returns null if there is none.
const TerritoryData* cheapestBuilding(bool anew);

// A soldier can only be levelled up if the player has completed the equipment collection that the soldier's
// row names.
bool mayBeTrained(const TerritorySoldierData& soldier);
BattleParameter strengthOf(const TerritorySoldierData& soldier, const CreatureData& creature, int32 level);

// The taxes since the last collection. The castle doesn't pay any.
struct Tax {
  int64 minutes = 0, perMinute = 0;

  int64 diamonds() const { return minutes * perMinute; }
  bool canCollect() const;
};
Tax taxDue();
