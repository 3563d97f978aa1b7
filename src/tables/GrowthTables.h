// What the items of the growth systems give at each of their levels.
#pragma once

#include "tables/Table.h"

class GrowthTables {
 public:
  void read(TableReader& read);

  TableRows<AbilityLevelData> GetArtifactAbilityDatas() const { return artifactAbilities_.rows(); }
  const AbilityLevelData& GetArtifactAbilityData(AbilityType type) const {
    return artifactAbilities_.at(type);
  }

 private:
  AbilityLevels artifactAbilities_;
};
