// Uploads UserProp, and the parts of the player's state that were saved on this device since the last upload.
#pragma once

#include <set>

#include "net/PropertySnapshots.h"

class PropertySync {
 public:
  explicit PropertySync(PropertySnapshots& snapshots) : snapshots_(snapshots) {}

  // Does nothing without a connection.
  void Sync(const PropertyStorage& storage);
  // Called when the connection was lost. Uploads have no answer, so any of them may be lost. Their parts are
  // sent again with the next upload.
  void SendAgain();

 private:
  PropertySnapshots& snapshots_;
  std::set<PropertySyncType> sent_;
};
