// Guilds: their levels, buffs, shop and emblems, and the relics that they fight for.
#pragma once

#include "tables/Table.h"

// Exp is what the guild must contribute to reach the next level. MemberGradeList has the number of members
// that can have each grade.
TABLE_ROW(GuildLevelData, (int32, Level), (int32, MaxMember), (int32, Exp),
          (std::vector<int32>, MemberGradeList, "grade_{}", 6),
          // Not used by the game:
          (std::vector<float>, FundsDistributionRatioList, "funds_dist_{}", 6));

TABLE_ROW(GuildBuffData, (int32, Id, "data_id"), (AbilityType, BuffAbility),
          // The buff has one value for each member grade. LevelUpValue is added for each guild level above
          // the first.
          (std::vector<double>, BuffValueList, "buff_value_{}", 6, whole), (double, LevelUpValue),
          (int32, BuffTime), (int64, GuildPointCost), (int64, DiamondCost));

// The points for an assault, by the level of the attacked guild and the league of the attacked player.
TABLE_ROW(GuildAssaultData, (int32, Level, "guild_level"),
          (std::vector<int32>, LeagueRewardList, "league_{}", 20));

TABLE_ROW(GuildShopData, (int32, Id, "data_id"), (int32, GuildLevel),
          // The price, which is taken from the buyer's own GuildFunds, not from those of the guild.
          (int32, Contribution), (::ContentQuotaType, ContentQuotaType), (int16, ContentQuotaSubType),
          (RewardData, Reward, "reward_type", "reward_data_id", "reward_value"));

TABLE_ROW(GuildEmblemData, (int32, DataId), (std::string, IconName, "icon_img"));

// A region of the world map and its relic. A player may only fight for one region of each group.
TABLE_ROW(RelicWarData, (int32, GroupId), (int32, RegionId), (int32, MapIndex), (ItemGrade, Grade),
          (std::string, NameAlias), (std::string, RelicImg), (int32, BossId), (std::string, BossImg),
          (double, ChallengeReward), (int32, BattleStartId), (int32, BattleEndId), (int32, MapId),
          (std::vector<AbilityType>, BuffTypeList, "buff_type_{}", 2),
          // Conditions for fighting: the guild's level, the member's hours in the guild, and the stage that
          // the player has reached.
          (int32, GuildLevelLimit), (int32, GuildMemberLimit), (int32, GuardianStageLimit),
          // Not used by the game:
          (int32, BossMaxLevel), (std::vector<double>, BuffBaseValueList, "base_buff_value_{}", 2),
          (std::vector<double>, BuffLevelUpValueList, "level_up_buff_value_{}", 2), (int64, BaseCost),
          (int64, LevelUpCost), (int32, GuardianMemberLimit));
// The bonus, in percent, that a relic of this grade gives to guilds up to this place in the relic's ranking.
TABLE_ROW(RelicBuffData, (ItemGrade, Grade), (int32, Rank), (double, BuffValue));

class GuildTables {
 public:
  void read(TableReader& read);

  const GuildLevelData* GetGuildLevelData(int32 level) const { return levels_.find(level); }
  TableRows<GuildLevelData> GetGuildLevelDatas() const { return levels_.rows(); }
  // GetCurrentGuildExp() returns what the guild has contributed since it reached its level, and
  // GetNextGuildExp() what it needs for the next level.
  int64 GetCurrentGuildExp(int64 guildContribution) const { return progress(guildContribution).current; }
  int32 GetNextGuildExp(int64 guildContribution) const { return progress(guildContribution).next; }

  const GuildBuffData* GetGuildBuffData(int32 id) const { return buffs_.find(id); }
  TableRows<GuildBuffData> GetGuildBuffDatas() const { return buffs_.rows(); }
  const GuildAssaultData* GetGuildAssaultData(int32 guildLevel) const { return assaults_.find(guildLevel); }
  TableRows<GuildShopData> GetGuildShopDatas() const { return shop_.rows(); }
  const GuildShopData* GetGuildShopData(int32 id) const {
    return shop_.rows().first([&](auto& item) { return item.Id == id; });
  }
  const GuildEmblemData* GetGuildEmblemData(int32 id) const { return emblems_.find(id); }
  TableRows<GuildEmblemData> GetGuildEmblemDatas() const { return emblems_.rows(); }

  TableRows<RelicWarData> GetRelicWarDatas(int32 groupId) const { return relics_.rows(groupId); }
  const RelicWarData* GetRelicWarData(int32 regionId) const {
    return relics_.rows().first([&](auto& relic) { return relic.RegionId == regionId; });
  }
  const RelicWarData* GetRelicWarDataByIndex(int32 index) const { return relics_.rows().row(index); }
  const RelicWarData* GetRelicWarDataByBattleId(int32 battleId) const {
    return byBattleId(relics_.rows(), battleId);
  }
  const RelicBuffData* GetRelicBuff(ItemGrade grade, int32 rank) const {
    return relicBuffs_.rows(grade).first([&](auto& buff) { return buff.Rank >= rank; });
  }
  TableRows<RelicBuffData> GetRelicBuffs(ItemGrade grade) const { return relicBuffs_.rows(grade); }

 private:
  struct Progress {
    int64 current = 0;
    int32 next = 0;
  };
  Progress progress(int64 contribution) const;

  Table<GuildLevelData, &GuildLevelData::Level> levels_;
  Table<GuildBuffData, &GuildBuffData::Id> buffs_;
  Table<GuildAssaultData, &GuildAssaultData::Level> assaults_;
  Table<GuildShopData> shop_;
  Table<GuildEmblemData, &GuildEmblemData::DataId> emblems_;
  Table<RelicWarData, &RelicWarData::GroupId> relics_;
  Table<RelicBuffData, &RelicBuffData::Grade> relicBuffs_;
};
