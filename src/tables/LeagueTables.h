// The leagues, the promotions and the rewards of duels.
#pragma once

#include "tables/Table.h"

TABLE_ROW(LeagueData, (LeagueType, League), (int32, DataId),
          // Packages that are offered when the player reaches the league; 0: none.
          (int32, PackageId1), (int32, PackageId2),
          // Ranks count down from StartingRank, one for each stage, so StartingRank is also the number of
          // stages.
          (int32, StartingRank), (int32, LastRank), (int32, MapId), (std::string, NameAlias),
          (std::string, IconImg),
          // The transcendence of the opponents' skills, with one entry for each item class of a skill.
          (std::vector<int32>, SkillTranscendenceLevelList, "skill_level_{}", 6),
          // Not used by the game:
          (int32, SubId));

// The diamonds for a duel, by the player's league.
TABLE_ROW(PVPRewardData, (int32, LeagueId), (int64, RewardDiamond));

TABLE_ROW(DuelRankingRewardData, (int32, Rank),
          (RewardData, Reward, "reward_type", "reward_id", "reward_value"));

TABLE_ROW(MilitaryRankData, (int32, GroupId), (int32, DataId), (int32, BattleId),
          // The achievement that the player gets for winning the promotion.
          (int32, AchievementId), (AbilityFormulaType, FormulaType), (::AbilityType, AbilityType),
          (double, AbilityValue), (int32, MapId),
          // The list has the ids of creatures, but only the first one fights.
          (std::vector<int32>, BossList, "boss_id_{}", 8),
          // Not used by the game:
          (AbilityFormulaType, PresentationType));

class LeagueTables {
 public:
  void read(TableReader& read);

  // Returns the highest stage of all leagues, counted from 0.
  int32 MaxStageNo() const { return maxStageNo_; }
  // Returns the league that contains this stage, or null if the stage is beyond the last league. Stages are
  // counted from 0.
  const LeagueData* GetLeague(int32 totalRank) const;
  const LeagueData* GetLeagueByDataId(int32 id) const {
    return leagues_.rows().first([&](auto& league) { return league.DataId == id; });
  }
  TableRows<LeagueData> GetLeagueDatas() const { return leagues_.rows(); }

  const PVPRewardData* GetPVPReward(int32 leagueId) const { return pvpRewards_.find(leagueId); }
  TableRows<DuelRankingRewardData> GetDuelRankingRewards() const { return duelRewards_.rows(); }

  const MilitaryRankData* GetMilitaryRank(int32 groupId, int32 id) const { return ranks_.find(groupId, id); }
  const MilitaryRankData* GetMilitaryRankByBattleId(int32 battleId) const {
    return byBattleId(ranks_.rows(), battleId);
  }
  TableRows<MilitaryRankData> GetMilitaryRanks(int32 groupId) const { return ranks_.rows(groupId); }

 private:
  Table<LeagueData> leagues_;
  int32 maxStageNo_ = -1;
  Table<PVPRewardData, &PVPRewardData::LeagueId> pvpRewards_;
  Table<DuelRankingRewardData, &DuelRankingRewardData::Rank> duelRewards_;
  Table<MilitaryRankData, &MilitaryRankData::GroupId, &MilitaryRankData::DataId> ranks_;
};
