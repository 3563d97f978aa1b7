#include "tables/SkillTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void SkillTables::read(TableReader& read) {
  std::vector<SkillData> skills = read.rows<SkillData>(SKILL, available);
  read.file(SKILL, skillGroups_, skills, firstWins);
  read.file(SKILL, skills_, std::move(skills), grouped);
  read(SKILL_TRANSCENDENCE, transcendence_);
  read(SKILL_INTEGRATION_LEVEL, integration_);
  read(SKILL_COLLECTION, collections_, available | grouped);
  read(SKILL_COLLECTION_UPGRADE_ABILITY, collectionUpgrades_, firstWins);
}

double SkillTables::GetSkillCollectionValue(const SkillCollectionData& collection, int32 level) const {
  auto* upgrade = GetSkillCollectionUpgradeAbility(collection.Type, collection.Id);
  return level >= 1 && upgrade ? levelValue(upgrade->AbilityValueList, level)
                               : levelValue(collection.AbilityValueList, 1);
}

double skillValue(const SkillData& skill, std::size_t effect, double level) {
  auto entry = [&](const std::vector<double>& values) { return effect < values.size() ? values[effect] : 0; };
  return entry(skill.BaseValues) + entry(skill.LevelUpValues) * level;
}
