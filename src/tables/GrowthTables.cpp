#include "tables/GrowthTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void GrowthTables::read(TableReader& read) {
  using enum AbilityType;
  read.levels(ARTIFACT_ABILITY, artifactAbilities_,
              {GOLD, EXP, DAMAGE, HP, CRITICAL_DAMAGE, DEFENSE, SKILL_DAMAGE, ARTIFACT_ENHANCEMENT_PROB});
}
