// Uploads the player's state: the account, and whatever has been saved since the last upload.
#pragma once

#include <vector>

#include "net/PropertySnapshots.h"

class PropertySync {
 public:
  explicit PropertySync(PropertySnapshots& snapshots) : snapshots_(snapshots) {}

  // Nothing happens without a connection.
  void Sync(const PropertyStorage& storage);
  // The last upload may not have arrived: what it held goes out again with the next one.
  void SendAgain();

 private:
  using Kinds = std::vector<PropertySyncType>;
  void upload(const PropertyStorage& storage, const Kinds& kinds);

  PropertySnapshots& snapshots_;
  Kinds sent_;
};
