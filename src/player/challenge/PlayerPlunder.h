// Other dimensions and what they yield. One is open once its boss was beaten.
#pragma once

#include "records/GameEnums.h"

class PlayerPlunder {
 public:
  void DimensionUnlocked(int32 dataId);
  void PlunderDimensionResources(int32 dataId);
  void PlunderDimensionResourcesAll();
  // Up to so many levels, as far as the diamonds go.
  void DevelopDimension(int32 dataId, int32 count);
};
