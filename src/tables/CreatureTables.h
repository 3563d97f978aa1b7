// Tables of everything that fights, of monster parties (only a test uses them), and of the keepers of the
// player's buildings.
#pragma once

#include "tables/BattleParameter.h"
#include "tables/Table.h"

TABLE_ROW(CreatureData, (int32, Id), (CreatureType, Type), (ItemGrade, Grade),
          (std::string, Template, "prefab"), (std::string, NameAlias), (std::string, DescAlias),
          (std::string, OrganizationAlias), (std::string, IconImg),
          // Skins of the figure.
          (std::string, Armor), (std::string, RightHand), (std::string, LeftHand), (::MountType, MountType),
          (::AttackRange, AttackRange),
          // The group of the creature's active skill; below 1: it has none.
          (int32, ActiveSkillId, "active_skill"), (::BattleParameter, BattleParameter));

TABLE_ROW(MonsterPartyData, (int32, Id), (int32, MonsterId));

TABLE_ROW(NpcPresetData, (int32, NpcId), (std::string, Name),
          (std::vector<std::string>, GreetingList, "greetings_{}", 3),
          // Not used by the game:
          (std::string, Base), (std::string, Rules),
          (std::vector<std::string>, SituationList, "situation_{}", 1));

class CreatureTables {
 public:
  void read(TableReader& read);

  const CreatureData* GetCreature(int32 id) const { return creatures_.find(id); }
  const MonsterPartyData* GetMonsterParty(int32 id) const { return parties_.find(id); }
  const NpcPresetData* GetNpcPreset(int32 npcId) const { return npcs_.find(npcId); }

 private:
  Table<CreatureData, &CreatureData::Id> creatures_;
  Table<MonsterPartyData, &MonsterPartyData::Id> parties_;
  Table<NpcPresetData, &NpcPresetData::NpcId> npcs_;
};
