// Buildings, soldiers and taxes. Buildings.h checks what a building still needs.
#pragma once

#include <vector>

#include "player/Price.h"

struct TerritoryData;
struct TerritorySoldierData;

class PlayerTerritory {
 public:
  static constexpr int32 mostSoldiersDispatched = 5;

  int32 GetBuildingCount() const;
  // Returns the first or the next level of a building if the other buildings allow it. Doesn't check league
  // and price.
  const TerritoryData* GetNextBuildingStep(int32 building) const;
  // Builds the building or raises it to this level. Checks the league and the price, but not the other
  // buildings.
  bool LevelUpBuilding(int32 building, int32 level);
  bool GetTerritoryTax();  // collects the taxes; false if that isn't possible now

  std::vector<int32> NewlyBuildingList;  // buildings that were built or levelled up but not shown yet
  void ClearBuildingList() { NewlyBuildingList.clear(); }

  // Returns the price for hiring the soldier, or for the next level of a soldier who was already hired. In
  // the functions below, `dataId` is the id of the soldier's row.
  Price GetSoldierPrice(const TerritorySoldierData& soldier) const;
  void HireSoldier(int32 dataId);
  bool LevelupSoldier(int32 dataId);
  void ChangeSoldier(int32 dataId, uint8 equipState);  // 1: sends the soldier out, 0: calls the soldier back

  void LevelUpRelicBoss(int64 cost);  // the caller must check that there are enough diamonds
};
