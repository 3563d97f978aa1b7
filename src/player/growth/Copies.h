// Where things stand that are raised by copies of themselves: all that a screen shows of them.
#pragma once

#include <optional>
#include <vector>

#include "base/Types.h"

struct ArtifactInfoData;
struct EmblemInfoData;
struct RingCollectionData;

// Below the highest level a copy pays for a try; at the highest level copies are sold back.
struct CopyStep {
  int32 level = 0, highest = 0, copies = 0;
  double value = 0;
  std::optional<double> next = {};  // none at the highest level
  double percent = 0;               // the chance of the next try

  bool isAtMaximum() const { return level >= highest; }
};
CopyStep artifactStep(const ArtifactInfoData& artifact);
CopyStep liandanStep(const ArtifactInfoData& liandan);
CopyStep emblemStep(const EmblemInfoData& emblem);

// A collection's next level takes so many of each of its rings. At the highest level: what the last one took.
struct RingStep {
  int32 level = 0;
  double value = 0;
  std::optional<double> next = {};
  std::vector<int32> rings = {};
  int32 needed = 0;

  bool canTake() const;
};
RingStep ringStep(const RingCollectionData& collection);
int32 ringCount(int32 ringId);
