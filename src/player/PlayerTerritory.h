// Buildings, soldiers and tax.
#pragma once

#include <vector>

#include "records/GameEnums.h"

class PlayerTerritory {
 public:
  int32 GetBuildingCount() const;

  std::vector<int32> NewlyBuildingList;  // built or raised, and not yet shown
  void ClearBuildingList() { NewlyBuildingList.clear(); }
};
