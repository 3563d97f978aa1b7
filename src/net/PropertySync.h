// Uploads the player's state: the account, and whatever has been saved since the last upload.
#pragma once

#include <set>

#include "net/PropertySnapshots.h"

class PropertySync {
 public:
  explicit PropertySync(PropertySnapshots& snapshots) : snapshots_(snapshots) {}

  // Nothing happens without a connection.
  void Sync(const PropertyStorage& storage);
  // No upload is answered, so any of a lost connection may be lost: what they held goes out with the next
  // one.
  void SendAgain();

 private:
  PropertySnapshots& snapshots_;
  std::set<PropertySyncType> sent_;
};
