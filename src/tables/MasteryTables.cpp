#include "tables/MasteryTables.h"

#include <algorithm>

#include "tables/TableReader.h"

using enum CommonDataType;

void MasteryTables::read(TableReader& read) {
  read(MASTERY, masteries_, available | grouped, [this](const MasteryData& mastery, const TableCells& cells) {
    if (__builtin_add_overflow(totalMasteryLevel_, mastery.MaxLevel, &totalMasteryLevel_))
      cells.fail("max_level", "is too large");
  });
  read(HERO_TRANSCENDENCE, transcendence_);
  read(HERO_PASSIVE, passives_, grouped);
  read(HERO_PASSIVE_ABILITY, passiveAbilities_, firstWins);
}

int32 MasteryTables::GetCurrentMaxPassiveSkill(int32 heroId, int32 heroLevel) const {
  auto rows = transcendence_.rows(heroId);
  if (rows.empty()) return 0;
  int32 highest = transcendence_.at(heroId, 1).MaxPassiveSkillLevel;
  for (const HeroTranscendenceData& row : rows)
    if (row.MaxLevel <= heroLevel) highest = row.MaxPassiveSkillLevel;
  return highest;
}

int32 MasteryTables::GetNextHeroLevelToExpandPassiveSkillMaxLevel(int32 heroId, int32 heroLevel) const {
  auto rows = transcendence_.rows(heroId);
  if (rows.empty()) return 0;
  heroLevel = std::max(heroLevel, transcendence_.at(heroId, 1).MaxLevel);
  auto* next = rows.first([&](auto& row) { return row.MaxLevel > heroLevel; });
  return next ? next->MaxLevel : 0;
}

double MasteryTables::GetHeroPassiveValue(const HeroPassiveData& passive, int32 level) const {
  auto* ability = GetHeroPassiveAbilityData(passive.WholeClass, passive.AbilityType);
  return ability ? passive.AbilityValue * levelValue(ability->ValueList, level) : 0;
}
