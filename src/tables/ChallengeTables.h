// Dungeons, raids, the tower and the sieges.
#pragma once

#include "tables/Table.h"

TABLE_ROW(DungeonData, (int32, RegionId),
          // The league stage that the player must have won to enter; 0: open from the start.
          (int32, OpenStageNo), (std::string, NameAlias), (std::string, ConstraintsDesc),
          (std::string, BossImg), (std::string, BossUITemplate, "boss_ui_prefab"), (int32, MapId),
          (int32, BattleStartId), (int32, BattleEndId), (int32, BossId),
          // The price of one entry with tickets.
          (ItemType, TicketItemType), (int32, TicketItemId), (int32, TicketValue),
          // Heroes of this type can't hurt the boss.
          (CreatureType, HeroRestriction),
          // Not used by the game:
          (int32, MaxStage));
// One row for each stage of the dungeon, from the first.
TABLE_ROW(DungeonRewadData, (int32, RegionId),
          (std::vector<RewardData>, RewardList, "reward_type_{}", "reward_id_{}", "reward_value_{}", 2,
           always),
          // Not used by the game:
          (int32, Stage));
TABLE_ROW(EventDungeonData, (int32, RegionId), (int32, RandomBoxId, "randombox_id"),
          // Not used by the game:
          (std::string, NameAlias), (std::string, SimpleNameAlias), (std::string, DescAlias),
          (std::string, HowToPlayAlias), (std::string, IconImg), (std::string, FrameImg), (int32, BattleId),
          (int32, BossStartId), (int32, BossEndId), (ItemType, PriceType), (int32, PriceDataId),
          (int32, PriceValue), (std::string, BossTemplate, "boss_prefab"),
          (std::vector<int32>, MonsterList, "monster_{}", 5));

TABLE_ROW(RaidData, (int32, RaidId), (std::string, NameAlias), (int32, MapId), (int32, MaxStage),
          (int32, BattleStartId), (int32, BattleEndId), (int32, BossId),
          // Not used by the game:
          (std::string, BossImg));
TABLE_ROW(RaidChallengeRewardData, (int32, RaidId), (double, Damage),
          (std::vector<RewardData>, RewardList, "reward_type_{}", "reward_id_{}", "reward_value_{}", 2,
           always));
// The reward for players or guilds up to this rank.
TABLE_ROW(RaidRankingRewardData, (int32, RaidId), (RaidType, Type), (int32, Rank),
          (RewardData, Reward, "reward_type", "reward_id", "reward_value"));

// A floor of the tower. It opens when the player has killed UnlockConditionValue monsters in one run on the
// floor UnlockConditionId. If that id is below 1, the floor is open from the start.
TABLE_ROW(DimensionTowerData, (int32, RegionId), (int32, CreatureId), (std::string, BossImg),
          (std::string, MapTemplate, "map_prefab"), (int32, UnlockConditionId), (int32, UnlockConditionValue),
          (std::string, NameAlias),
          (RewardData, ChallengeReward, "reward_type", "reward_data_id", "reward_value"),
          (std::vector<double>, RankRewardValueList, "rank_{}_value", 3),
          // Not used by the game:
          (float, UIXPos, "ui_x_pos"), (float, UIYPos, "ui_y_pos"), (float, ScaleValue));

// The lists have one entry for each kind of monster.
TABLE_ROW(DefensiveBattleData, (int32, RegionId), (std::string, NameAlias), (int32, MapId), (int32, BattleId),
          (std::vector<int32>, MonsterIdList, "monster_id_{}", 3),
          (std::vector<float>, MonsterAbilityScaleList, "monster_ability_scale_{}", 3),
          (std::vector<int32>, MonsterSpawnProbList, "monster_spawn_prob_{}", 3),
          (RewardData, ChallengeReward, "reward_type", "reward_data_id", "reward_value"),
          // Not used by the game:
          (int32, OpenLeagueId));

class ChallengeTables {
 public:
  void read(TableReader& read);

  const DungeonData* GetDungeonData(int32 regionId) const { return dungeons_.find(regionId); }
  TableRows<DungeonData> GetDungeonDatas() const { return dungeons_.rows(); }
  const DungeonData* GetDungeonDataByBattleId(int32 battleId) const {
    return byBattleId(dungeons_.rows(), battleId);
  }
  TableRows<DungeonRewadData> GetDungeonRewardData(int32 regionId) const {
    return dungeonRewards_.rows(regionId);
  }
  // Returns a reward of a dungeon's stage. `stage` is counted from 1, `index` from 0.
  const RewardData* GetDungeonReward(int32 regionId, int32 stage, int32 index) const;
  const EventDungeonData* GetEventDungeonData(int32 regionId) const { return eventDungeons_.find(regionId); }

  const RaidData* GetRaidData(int32 raidId) const { return raids_.find(raidId); }
  TableRows<RaidData> GetRaidDatas() const { return raids_.rows(); }
  const RaidData* GetRaidDataByBattleId(int32 battleId) const { return byBattleId(raids_.rows(), battleId); }
  // Returns the highest tier that the damage exceeds, or null.
  const RaidChallengeRewardData* GetRaidChallengeReward(int32 raidId, double damage) const {
    return raidRewards_.rows(raidId).last([&](auto& tier) { return tier.Damage < damage; });
  }
  TableRows<RaidChallengeRewardData> GetRaidChallengeRewards(int32 raidId) const {
    return raidRewards_.rowsAt(raidId);
  }
  TableRows<RaidRankingRewardData> GetRaidRankingRewards(int32 raidId, RaidType type) const {
    return raidRankingRewards_.rowsAt(raidId, type);
  }

  const DimensionTowerData* GetDimensionTowerData(int32 regionId) const { return tower_.find(regionId); }
  TableRows<DimensionTowerData> GetDimensionTowerDatas() const { return tower_.rows(); }

  const DefensiveBattleData* GetDefensiveBattle(int32 regionId) const {
    return defensiveBattles_.find(regionId);
  }
  const DefensiveBattleData* GetDefensiveBattleDataByBattleId(int32 battleId) const {
    return byBattleId(defensiveBattles_.rows(), battleId);
  }

 private:
  Table<DungeonData, &DungeonData::RegionId> dungeons_;
  Table<DungeonRewadData, &DungeonRewadData::RegionId> dungeonRewards_;
  Table<EventDungeonData, &EventDungeonData::RegionId> eventDungeons_;
  Table<RaidData, &RaidData::RaidId> raids_;
  Table<RaidChallengeRewardData, &RaidChallengeRewardData::RaidId, &RaidChallengeRewardData::Damage>
      raidRewards_;
  Table<RaidRankingRewardData, &RaidRankingRewardData::RaidId, &RaidRankingRewardData::Type,
        &RaidRankingRewardData::Rank>
      raidRankingRewards_;
  Table<DimensionTowerData, &DimensionTowerData::RegionId> tower_;
  Table<DefensiveBattleData, &DefensiveBattleData::RegionId> defensiveBattles_;
};
