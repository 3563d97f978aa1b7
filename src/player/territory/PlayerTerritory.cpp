#include "player/territory/PlayerTerritory.h"

#include <algorithm>

#include "player/Rules.h"

namespace {

constexpr int32 castle = 1, highestLevel = 4;

int32 levelOf(int32 building) {
  auto own = store().GetTerritory(building);
  return own ? own->BuildingLevel : 0;
}

bool hasPrecedingBuildings(const TerritoryData& row) {
  for (std::size_t i = 0; i < row.PrecedingBuildingIdList.size(); ++i) {
    int32 preceding = row.PrecedingBuildingIdList[i];
    int32 level = i < row.PrecedingBuildingLevelList.size() ? row.PrecedingBuildingLevelList[i] : 0;
    if (preceding >= 1 && (!store().GetTerritory(preceding) || levelOf(preceding) < level)) return false;
  }
  return true;
}

}  // namespace

int32 PlayerTerritory::GetBuildingCount() const { return static_cast<int32>(store().TerritoryList.size()); }

const TerritoryData* PlayerTerritory::GetNextBuildingStep(int32 building) const {
  const bool built = store().GetTerritory(building) != nullptr;
  const TerritoryData* next = tables().GetTerritoryData(building, levelOf(building) + 1);
  if (!next || levelOf(building) >= highestLevel) return nullptr;
  // The castle grows with the number of buildings, and they with the castle.
  int32 size = built && building == castle ? GetBuildingCount() : std::max(levelOf(castle), 1);
  return size >= next->RequiredCastleLevel && (built || hasPrecedingBuildings(*next)) ? next : nullptr;
}
