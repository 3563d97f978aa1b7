// Skills, their levels, and the skill collections.
#pragma once

#include "tables/Table.h"

// A skill is a group of rows. Each fighter uses the row whose range, CreatureStartId to CreatureEndId,
// contains the fighter's creature.
TABLE_ROW(SkillData, (::SkillType, SkillType),
          // NONE for follow-up skills, which are started by another skill: its HitSkillId names them.
          (::CreatureType, CreatureType),
          // The group 0 is the normal attack.
          (int32, GroupId), (int32, Id, "data_id"), (int32, CreatureStartId), (int32, CreatureEndId),
          (std::string, TemplateName, "prefab_name"), (std::string, HitTemplateName, "hit_prefab_name"),
          (std::string, HitWorldTemplateName, "hit_world_prefab_name"), (int32, HitSkillId),
          (std::string, AnimationName), (std::string, IconImg), (std::string, SoundAlias), (ItemGrade, Grade),
          (SkillTarget, Target), (bool, TargetAttach), (SkillActionType, ActionType), (bool, ResetAnimation),
          (SkillMoveType, MoveType), (float, MoveDistance, "move_dist"), (SkillPos, Pos),
          (bool, CollisionCheck), (float, SightRange), (float, TargetRange), (float, SkillRange),
          (SkillConcurrentType, ConcurrentType, "concurrent"), (int32, SpawnCount), (float, SpawnOffsetX),
          (float, SpawnOffsetY), (float, SpawnIntervalX), (float, SpawnIntervalY), (float, EndOffsetX),
          (float, EndOffsetY), (float, EndIntervalX), (float, EndIntervalY), (int32, TargetCount),
          // HitTime, Duration and Cooltime are in seconds.
          (float, HitTime), (float, Duration), (float, Cooltime), (int32, ExecCount),
          // The chance, in percent, that a fighter uses the skill when it is ready.
          (int32, Prob, "prop"),
          // These lists have one entry for each effect of the skill.
          (std::vector<SkillEffectType>, EffectList, "effect_type_{}", 2),
          (std::vector<double>, BaseValues, "base_value_{}", 2),
          (std::vector<double>, LevelUpValues, "level_up_value_{}", 2),
          // The material that a passive skill needs to transcend.
          (int32, LevelUpItemId, "levelup_item_id"), (int32, BaseCost), (int32, LevelUpCost),
          (std::string, NameAlias), (std::string, DescAlias),
          // Not used by the game:
          (bool, TemplateInversion, "prefab_inversion"), (int32, KnockbackProb), (float, KnockbackDistance),
          (ItemType, LevelUpItemType, "levelup_item_type"));

// Returns the strength of an effect at a level of the skill, usually in percent, or 0 if there is no such
// effect.
double skillValue(const SkillData& skill, std::size_t effect, double level);

// The price of a transcendence level, and the highest enhancement level that it allows.
TABLE_ROW(SkillTranscendenceData, (::SkillType, SkillType), (int32, SkillId),
          (int32, TranscendenceLevel, "level"), (int32, RequiredSkillCount), (int32, MaxEnhancementLevel));

TABLE_ROW(SkillIntegrationLevelData, (int32, Id), (int32, LevelSum), (double, CooltimeReduction));

TABLE_ROW(SkillCollectionData, (SkillCollectionType, Type), (int32, Id, "data_id"), (ItemGrade, Grade),
          (int32, AchievementId), (std::vector<int32>, SkillIdList, "skill_{}", 6),
          // The transcendence level that each skill of the collection must have.
          (int32, TranscendenceLevel), (::AbilityType, AbilityType),
          (std::vector<double>, AbilityValueList, "value_{}", 6, whole),
          (int32, LevelUpItemId, "levelup_item_id"), (int32, BaseCost), (int32, LevelUpCost),
          (std::string, NameAlias),
          // Not used by the game:
          (std::string, IconImg));
TABLE_ROW(SkillCollectionUpgradeAbilityData, (SkillCollectionType, Type), (int32, Id, "data_id"),
          (std::vector<double>, AbilityValueList, "level_{}", 100));

class SkillTables {
 public:
  void read(TableReader& read);

  // Returns all rows of these skills. The rows of a skill group are together.
  TableRows<SkillData> GetSkillDatas(SkillType type, CreatureType creature) const {
    return skills_.rows(type, creature);
  }
  // Returns the first row of each skill group. Use these rows if it doesn't matter which creature has the
  // skill.
  TableRows<SkillData> GetSkillGroups(SkillType type, CreatureType creature) const {
    return skillGroups_.rows(type, creature);
  }
  const SkillData* GetSkillData(SkillType type, CreatureType creature, int32 groupId) const {
    return skillGroups_.find(type, creature, groupId);
  }
  const SkillTranscendenceData* GetSkillTranscendenceData(SkillType type, int32 skillId, int32 level) const {
    return transcendence_.find(type, skillId, level);
  }

  // Returns the last row whose LevelSum isn't above `levelSum`, or null if there is none.
  const SkillIntegrationLevelData* GetSkillIntegrationLevelData(int32 levelSum) const {
    return integration_.rows().last([&](auto& row) { return row.LevelSum <= levelSum; });
  }
  const SkillIntegrationLevelData* GetSkillIntegrationLevelDataById(int32 id) const {
    return integration_.rows().first([&](auto& row) { return row.Id == id; });
  }
  int32 GetMaxSkillIntegrationLevel() const { return static_cast<int32>(integration_.rows().size()); }

  TableRows<SkillCollectionData> GetSkillCollections(SkillCollectionType type) const {
    return collections_.rows(type);
  }
  const SkillCollectionData* GetSkillCollectionData(SkillCollectionType type, int32 id) const {
    return collections_.find(type, id);
  }
  const SkillCollectionUpgradeAbilityData* GetSkillCollectionUpgradeAbility(SkillCollectionType type,
                                                                            int32 id) const {
    return collectionUpgrades_.find(type, id);
  }
  // Returns the value of a complete collection at this level.
  double GetSkillCollectionValue(const SkillCollectionData& collection, int32 level) const;

 private:
  Table<SkillData, &SkillData::SkillType, &SkillData::CreatureType, &SkillData::GroupId> skills_,
      skillGroups_;
  Table<SkillTranscendenceData, &SkillTranscendenceData::SkillType, &SkillTranscendenceData::SkillId,
        &SkillTranscendenceData::TranscendenceLevel>
      transcendence_;
  Table<SkillIntegrationLevelData> integration_;
  Table<SkillCollectionData, &SkillCollectionData::Type, &SkillCollectionData::Id> collections_;
  Table<SkillCollectionUpgradeAbilityData, &SkillCollectionUpgradeAbilityData::Type,
        &SkillCollectionUpgradeAbilityData::Id>
      collectionUpgrades_;
};
