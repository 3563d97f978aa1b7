// Buildings, soldiers and tax. What a building still needs is reckoned in Buildings.h.
#pragma once

#include <vector>

#include "player/Price.h"

struct TerritoryData;
struct TerritorySoldierData;

class PlayerTerritory {
 public:
  static constexpr int32 mostSoldiersDispatched = 5;

  int32 GetBuildingCount() const;
  // Its first or next level, when the other buildings allow it. League and price are not looked at.
  const TerritoryData* GetNextBuildingStep(int32 building) const;
  // Builds it or raises it to the level. League and price are looked at, the other buildings are not.
  bool LevelUpBuilding(int32 building, int32 level);
  bool GetTerritoryTax();  // collects it; false when there was nothing

  std::vector<int32> NewlyBuildingList;  // built or raised, and not yet shown
  void ClearBuildingList() { NewlyBuildingList.clear(); }

  // Soldiers go by the ids of their rows.
  Price GetSoldierPrice(const TerritorySoldierData& soldier) const;  // to hire him, or of his next level
  void HireSoldier(int32 dataId);
  bool LevelupSoldier(int32 dataId);
  void ChangeSoldier(int32 dataId, uint8 equipState);  // 1 sends him out, 0 calls him back

  void LevelUpRelicBoss(int64 cost);  // the caller has seen that there are enough diamonds
};
