// Buildings, soldiers and tax.
#pragma once

#include <vector>

#include "records/GameEnums.h"

struct TerritoryData;

class PlayerTerritory {
 public:
  int32 GetBuildingCount() const;
  // Its first or next level, when the other buildings allow it. League and price are not looked at.
  const TerritoryData* GetNextBuildingStep(int32 building) const;

  std::vector<int32> NewlyBuildingList;  // built or raised, and not yet shown
  void ClearBuildingList() { NewlyBuildingList.clear(); }
};
