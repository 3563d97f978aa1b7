// The world boss, the devils and the regions for plundering.
#pragma once

#include "tables/Table.h"

TABLE_ROW(WorldBossData, (int32, BossId), (int32, CreatureId), (int32, BattleId), (int32, MapId),
          (std::string, NameAlias),
          // The stage of the leagues at which the boss opens, counted from 0.
          (int32, OpenStageNo), (int32, RespawnDelay),
          // The boss's stats grow by these shares after each interval, which is in seconds. If the interval
          // is below 1, they never grow.
          (int32, TimeScaleInterval), (double, TimeScaleDamage), (double, TimeScaleCritical),
          (double, TimeScaleSkillDamage), (double, TimeScalePenetration), (double, TimeScaleSkillPenetration),
          // Not used by the game:
          (std::string, Template, "prefab"), (std::string, BossImg), (int32, DailyQuota), (int32, AdsQuota));
TABLE_ROW(WorldBossChallengeRewardData, (double, Damage), (ItemType, RewardType), (double, RewardValue),
          (ItemType, RewardType2), (int32, RewardDataId2), (double, RewardValue2));
// The reward for players or guilds up to this rank.
TABLE_ROW(WorldBossRankingRewardData, (RaidType, Type), (int32, Rank),
          (RewardData, Reward, "reward_type", "reward_id", "reward_value"));

// A level of a devil. The player gets the ability when their best damage reaches Damage.
TABLE_ROW(DevilAbilityData, (int32, DataId), (int32, BossId), (int32, BattleStartId), (int32, BattleEndId),
          (int32, OpenStageNo), (double, Damage), (::AbilityType, AbilityType),
          (AbilityFormulaType, FormulaType), (double, AilityValue, "ability_value", whole),
          // SKILL_DAMAGE means that skills don't hurt this devil.
          (::AbilityType, Constraints), (std::string, NameAlias),
          (std::string, BossUITemplate, "boss_ui_prefab"), (int32, MapId),
          // Not used by the game:
          (std::string, BossImg));
TABLE_ROW(DevilChallengeRewardData, (int32, DataId), (double, Damage),
          (std::vector<RewardData>, RewardList, "reward_type_{}", "reward_id_{}", "reward_value_{}", 2,
           always));

// The player raises a region's level with diamonds. The reward grows with the level. A random bonus is added,
// of up to RandomRewardRatio times the reward.
TABLE_ROW(DimensionPlunderData, (int32, Id, "region_id"), (int32, BossId), (int32, OpenStageNo),
          (std::string, BossImg), (int32, BattleId), (int32, MapId), (int32, MaxLevel), (int32, BaseCost),
          (int32, LevelUpCost), (int32, BaseReward), (int32, LevelUpReward), (double, RandomRewardRatio),
          (std::string, NameAlias), (std::string, IconImg),
          // Not used by the game:
          (std::string, Template, "prefab"));

class BossTables {
 public:
  void read(TableReader& read);

  const WorldBossData* GetWorldBossData(int32 bossId) const { return worldBosses_.find(bossId); }
  const WorldBossData* GetWorldBossDataByBattleId(int32 battleId) const {
    return byBattleId(worldBosses_.rows(), battleId);
  }
  const WorldBossData* GetFirstWorldBossData() const { return worldBosses_.rows().row(0); }
  // Returns all tiers, sorted by damage.
  TableRows<WorldBossChallengeRewardData> GetWorldBossChallengeRewards() const {
    return worldBossRewards_.rows();
  }
  // Returns the highest tier that the damage reaches, or null.
  const WorldBossChallengeRewardData* GetWorldBossChallengeReward(double damage) const {
    return worldBossRewards_.rows().last([&](auto& tier) { return tier.Damage <= damage; });
  }
  TableRows<WorldBossRankingRewardData> GetWorldBossRankingRewards(RaidType type) const {
    return worldBossRankingRewards_.rows(type);
  }

  // Returns the number of devils. Devils are numbered from 1.
  int32 GetDevilBossCount() const { return static_cast<int32>(devils_.groups()); }
  TableRows<DevilAbilityData> GetDevilAbilityData(int32 id) const { return devils_.rows(id); }
  const DevilAbilityData* GetDevilAbilitydDataByBattleId(int32 battleId) const {
    return byBattleId(devils_.rows(), battleId);
  }
  // Returns the highest tier that the damage exceeds, or null.
  const DevilChallengeRewardData* GetDevilChallengeReward(int32 id, double damage) const {
    return devilRewards_.rows(id).last([&](auto& tier) { return tier.Damage < damage; });
  }
  TableRows<DevilChallengeRewardData> GetDevilChallengeRewards(int32 id) const {
    return devilRewards_.rows(id);
  }

  TableRows<DimensionPlunderData> GetDimensionPlunderDatas() const { return plunder_.rows(); }
  const DimensionPlunderData* GetDimensionPlunderData(int32 id) const { return plunder_.find(id); }
  const DimensionPlunderData* GetDimensionPlunderDataByBattleId(int32 battleId) const {
    return byBattleId(plunder_.rows(), battleId);
  }

 private:
  Table<WorldBossData, &WorldBossData::BossId> worldBosses_;
  Table<WorldBossChallengeRewardData> worldBossRewards_;
  Table<WorldBossRankingRewardData, &WorldBossRankingRewardData::Type, &WorldBossRankingRewardData::Rank>
      worldBossRankingRewards_;
  Table<DevilAbilityData, &DevilAbilityData::DataId> devils_;
  Table<DevilChallengeRewardData, &DevilChallengeRewardData::DataId> devilRewards_;
  Table<DimensionPlunderData, &DimensionPlunderData::Id> plunder_;
};
