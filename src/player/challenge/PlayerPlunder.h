// Other dimensions and what can be plundered there. A dimension opens when its boss has been beaten.
#pragma once

#include "records/GameEnums.h"

class PlayerPlunder {
 public:
  void DimensionUnlocked(int32 dataId);
  void PlunderDimensionResources(int32 dataId);
  void PlunderDimensionResourcesAll();
  // Buys up to `count` levels, as far as the player has diamonds. Returns false if there is no such
  // dimension.
  bool DevelopDimension(int32 dataId, int32 count);
};
