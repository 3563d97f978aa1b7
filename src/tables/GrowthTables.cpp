#include "tables/GrowthTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

namespace {

// Reads the values of the swords 1 to 10. Each sword has its own column.
std::vector<DimensionSwordAbilityData> readSwordAbilities(TableReader& read) {
  std::vector<DimensionSwordAbilityData> swords(10);
  for (int32 id = 1; DimensionSwordAbilityData & sword : swords) sword.DataId = id++;
  read.each(DIMENSION_SWORD_ABILITY, 0, [&](const TableCells& cells) {
    for (DimensionSwordAbilityData& sword : swords)
      sword.LevelValues.push_back(cells.number(("ability_" + std::to_string(sword.DataId)).c_str()));
  });
  return swords;
}

}  // namespace

void GrowthTables::read(TableReader& read) {
  using enum AbilityType;
  read.levels(ARTIFACT_ABILITY, artifactAbilities_,
              {GOLD, EXP, DAMAGE, HP, CRITICAL_DAMAGE, DEFENSE, SKILL_DAMAGE, ARTIFACT_ENHANCEMENT_PROB});
  read.levels(LIANDAN_ABILITY, liandanAbilities_,
              {GOLD, EXP, DAMAGE, HP, CRITICAL_DAMAGE, SKILL_DAMAGE, SKILL_PENETRATION, PENETRATION,
               LIANDAN_ENHANCEMENT_PROB});
  read.levels(ELIXIR_ABILITY, elixirAbilities_,
              {DAMAGE, HP, CRITICAL_DAMAGE, CRITICAL_RESIST, SKILL_DEFENSE});
  read.levels(ELIXIR_ADVANCED_ABILITY, advancedElixirAbilities_,
              {DAMAGE, HP, CRITICAL_DAMAGE, SKILL_DAMAGE, DEFENSE, PENETRATION});
  read.levels(MEDAL_ABILITY, medalAbilities_,
              {HP, DAMAGE, CRITICAL_DAMAGE, CRITICAL_RESIST, DEFENSE, ATTACK_SPEED, SKILL_DAMAGE});
  read.levels(MEDAL_ADVANCED_ABILITY, advancedMedalAbilities_,
              {HP, DAMAGE, CRITICAL_DAMAGE, DEFENSE, PENETRATION, SKILL_DAMAGE, SKILL_DEFENSE,
               SKILL_PENETRATION, GOLD, EXP});
  read.levels(EMBLEM_ABILITY, emblemAbilities_, {DAMAGE, HP, GOLD, EXP, EMBLEM_ENHANCEMENT_PROB});
  read.levels(EMBLEM_ADVANCED_ABILITY, advancedEmblemAbilities_,
              {DAMAGE, HP, GOLD, EXP, CRITICAL_DAMAGE, SKILL_DAMAGE, EMBLEM_ENHANCEMENT_PROB});
  read.file(DIMENSION_SWORD_ABILITY, swordAbilities_, readSwordAbilities(read));

  read(ARTIFACT_INFO, artifacts_, firstWins);
  read(LIANDAN_INFO, liandan_, firstWins);
  read(ELIXIR_INFO, elixirs_, grouped);
  read(MEDAL_INFO, medals_, firstWins);
  read(EMBLEM_INFO, emblems_, available);
  read(DIMENSION_SWORD_INFO, swords_);
}
