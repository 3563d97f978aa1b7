// The state of things that are enhanced with copies of themselves, as screens show it.
#pragma once

#include <optional>
#include <vector>

#include "base/Types.h"

struct ArtifactInfoData;
struct EmblemInfoData;
struct RingCollectionData;

// The next try to enhance a thing. A try costs one copy. At the highest level, the player can sell copies
// instead.
struct CopyStep {
  int32 level = 0, highest = 0, copies = 0;
  double value = 0;
  std::optional<double> next = {};  // none at the highest level
  double percent = 0;               // the chance of success

  bool isAtMaximum() const { return level >= highest; }
};
CopyStep artifactStep(const ArtifactInfoData& artifact);
CopyStep liandanStep(const ArtifactInfoData& liandan);
CopyStep emblemStep(const EmblemInfoData& emblem);

// The next level of a ring collection. It costs `needed` copies of each ring in `rings`. At the highest
// level, `needed` and `rings` are what that level has cost.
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
