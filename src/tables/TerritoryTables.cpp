#include "tables/TerritoryTables.h"

#include <cmath>

#include "tables/TableReader.h"

using enum CommonDataType;

void TerritoryTables::read(TableReader& read) {
  read(TERRITORY, buildings_, available);
  read(TERRITORY_SOLDIER, soldiers_, available);
  read(TERRITORY_SOLDIER_MASTERY, masteries_, available);
}

double soldierLevelUpCost(const TerritorySoldierData& soldier, int32 level) {
  return soldier.EmploymentPrice * std::pow(soldier.LevelUpPriceRatio, level + 1.0);
}
