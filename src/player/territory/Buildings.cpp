#include "player/territory/Buildings.h"

#include <algorithm>
#include <cmath>

#include "player/PlayerAccess.h"

int32 buildingLevel(int32 building) {
  auto own = store().GetTerritory(building);
  return own ? own->BuildingLevel : 0;
}

const TerritoryData* buildingRow(int32 building) {
  return tables().GetTerritoryData(building, std::max(buildingLevel(building), 1));
}

const TerritoryData* nextLevelOf(int32 building) {
  const int32 level = buildingLevel(building);
  return level < highestBuildingLevel ? tables().GetTerritoryData(building, level + 1) : nullptr;
}

BuildingNeeds needsOf(const TerritoryData& level) {
  BuildingNeeds needs;
  // Without a castle, its level counts as 1, so that the first buildings can be built.
  const int32 castleLevel = std::max(buildingLevel(castleBuilding), 1);
  if (level.BuildingId == castleBuilding) {
    if (level.Level <= castleLevel) return needs;
    if (player().GetCurrentLeague() < level.League) needs.league = level.League;
    if (player().GetBuildingCount() < level.RequiredCastleLevel)
      needs.buildingCount = level.RequiredCastleLevel;
    return needs;
  }

  if (castleLevel < level.RequiredCastleLevel)
    needs.buildings.push_back({castleBuilding, level.RequiredCastleLevel});
  for (std::size_t i = 0; i < level.PrecedingBuildingIdList.size(); ++i) {
    const int32 other = level.PrecedingBuildingIdList[i];
    const int32 wanted =
        i < level.PrecedingBuildingLevelList.size() ? level.PrecedingBuildingLevelList[i] : 0;
    if (other > 0 && buildingLevel(other) < std::max(wanted, 1)) needs.buildings.push_back({other, wanted});
  }
  return needs;
}

bool IsBuildingOpenable(int32 building) {
  const TerritoryData* first = tables().GetTerritoryData(building, 1);
  return first && needsOf(*first).areMet();
}

bool isBuildingReady(int32 building) {
  const TerritoryData* next = player().GetNextBuildingStep(building);
  return next && player().GetCurrentLeague() >= next->League && priceOf(*next).canPay();
}

const TerritoryData* cheapestBuilding(bool anew) {
  const TerritoryData* cheapest = nullptr;
  for (int32 id = 1; id <= tables().GetTerritoryBuildingCount(); ++id) {
    const TerritoryData* next = player().GetNextBuildingStep(id);
    if (!next || anew != !store().GetTerritory(id) || player().GetCurrentLeague() < next->League) continue;
    if (!cheapest || next->PriceValue < cheapest->PriceValue) cheapest = next;
  }
  return cheapest;
}

bool mayBeTrained(const TerritorySoldierData& soldier) {
  return store().GetEquipmentCollection(CollectionType::EQUIPMENT, soldier.EquipmentCollectionId) != nullptr;
}

BattleParameter strengthOf(const TerritorySoldierData& soldier, const CreatureData& creature, int32 level) {
  BattleParameter strength = creature.BattleParameter;
  // The bonus for the levels is applied twice.
  const double factor = std::pow(1 + soldier.LevelUpAbilityRatio * level, 2);
  strength.Damage *= factor;
  strength.CriticalDamage *= factor;
  strength.Penetration += 2 * 0.01 * soldier.LevelUpPenetration * level;
  return strength;
}

bool Tax::canCollect() const {
  return diamonds() >= 1 && player().GetQuotaLeft(ContentQuotaType::TERRITORY_TAX, 1) >= 1;
}

Tax taxDue() {
  Tax tax;
  tax.minutes = std::max<int64>(whole(serverTime().secondsSince(account().TerritoryTaxUpdated) / 60), 0);
  for (int32 building = castleBuilding + 1; building <= tables().GetTerritoryBuildingCount(); ++building) {
    const TerritoryData* row = store().GetTerritory(building) ? buildingRow(building) : nullptr;
    if (row) tax.perMinute += row->TaxRewardPerMinute;
  }
  return tax;
}
