#include "tables/CreatureTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void CreatureTables::read(TableReader& read) {
  read(CREATURE, creatures_, available, [](CreatureData& creature, const TableCells&) {
    creature.BattleParameter.SkillDefense = creature.BattleParameter.SkillPenetration = 0;
  });
  read(MONSTER_PARTY, parties_);
  read(NPC_PRESET, npcs_);
}
