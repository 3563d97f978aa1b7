// How far the buildings of the player's land are, what their next levels need, and the tax that they pay;
// and how strong its soldiers are.
//
//   if (const TerritoryData* next = nextLevelOf(farm); next && needsOf(*next).areMet())
//     player().LevelUpBuilding(farm, next->Level);
#pragma once

#include <optional>
#include <vector>

#include "player/Price.h"
#include "tables/CreatureTables.h"
#include "tables/TerritoryTables.h"

constexpr int32 castleBuilding = 1, farmBuilding = 2;
constexpr int32 highestBuildingLevel = 4;

int32 buildingLevel(int32 building);               // 0 until it is built
const TerritoryData* buildingRow(int32 building);  // of its level, or of the first until it is built
const TerritoryData* nextLevelOf(int32 building);  // null at the highest
inline Price priceOf(const TerritoryData& level) { return diamonds(level.PriceValue); }

// What is still missing for a level. The castle grows with the league and the number of buildings, the others
// with the castle and with one another.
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
// Whether it can be built or raised, and paid for.
bool isBuildingReady(int32 building);

// A soldier rises in level only for a player who has collected the equipment that his row names.
bool mayBeTrained(const TerritorySoldierData& soldier);
BattleParameter strengthOf(const TerritorySoldierData& soldier, const CreatureData& creature, int32 level);

// What has come together since it was last collected. The castle pays nothing.
struct Tax {
  int64 minutes = 0, perMinute = 0;

  int64 diamonds() const { return minutes * perMinute; }
  bool canCollect() const;
};
Tax taxDue();
