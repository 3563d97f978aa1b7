// Temporary bonuses, and the rewards of the roulette, of diamond cards and of the guild's attendance.
#pragma once

#include "tables/Table.h"

// Buffs for watching an advert.
TABLE_ROW(AdBuffData, (int32, Id, "data_id"), (::AbilityType, AbilityType),
          // The duration is in minutes.
          (int32, Duration), (double, BaseValue), (double, LevelUpValue),
          // This quota limits how often the player can get the buff. Its sub type is the buff's id.
          (::ContentQuotaType, ContentQuotaType, "content_quota"), (std::string, NameAlias),
          (std::string, DescAlias),
          // Not used by the game:
          (int32, MaxLevel));
inline double adBuffValue(const AdBuffData& buff, int32 level) {
  return buff.BaseValue + buff.LevelUpValue * level;
}

// Buffs that come with a product.
TABLE_ROW(PremiumBuffData, (int32, IapDataId), (std::string, NameAlias), (std::string, DescAlias),
          (int32, Duration),
          (std::vector<AbilityInfo>, AbilityList, "ability_type_{}", "ability_value_{}", 2));

// Buffs that come by mail.
TABLE_ROW(PrivateBuffData, (int32, DataId),
          // The duration is in minutes.
          (int32, Duration), (::AbilityInfo, AbilityInfo, "ability_type", "formula_type", "ability_value"),
          // The text has placeholders for the value and the duration.
          (std::string, NameAlias));

// Buffs for a day of the week; Sunday is 0. The values are percentages.
TABLE_ROW(DailyBuffData, (int32, DayOfWeek),
          (std::vector<ContentsType>, ContentsTypeList, "contents_type_{}", 5), (double, DamageValue),
          (double, HpValue),
          // Not used by the game:
          (std::string, NameAlias), (std::string, DescAlias));

TABLE_ROW(BonusGameRewardData, (int32, LeagueId),
          (std::vector<RewardData>, RewardList, "reward_type_{}", "reward_data_id_{}", "reward_value_{}", 8));

class BuffTables {
 public:
  void read(TableReader& read);

  TableRows<AdBuffData> GetAdBuffDatas() const { return adBuffs_.rows(); }
  int32 GetAdBuffDataCount() const { return static_cast<int32>(adBuffs_.rows().size()); }
  const AdBuffData* GetAdBuffDataByIndex(int32 index) const { return adBuffs_.rows().row(index); }
  const AdBuffData& GetAdBuffData(int32 id) const { return adBuffs_.at(id); }
  const AdBuffData* GetAdBuffData(AbilityType type) const {
    return adBuffs_.rows().first([&](auto& buff) { return buff.AbilityType == type; });
  }
  TableRows<PremiumBuffData> GetPremiumBuffDatas() const { return premiumBuffs_.rows(); }
  const PremiumBuffData* GetPremiumBuffData(int32 iapDataId) const { return premiumBuffs_.find(iapDataId); }
  TableRows<PrivateBuffData> GetPrivateBuffDatas() const { return privateBuffs_.rows(); }
  const PrivateBuffData* GetPrivateBuffData(int32 id) const { return privateBuffs_.find(id); }
  const DailyBuffData* GetDailyBuffData(Weekday day) const {
    return dailyBuffs_.find(static_cast<int32>(day));
  }

  const std::vector<RewardData>& GetBonusGameRewardDatas(int32 leagueId) const {
    return bonusGameRewards_.get(leagueId).RewardList;
  }

 private:
  Table<AdBuffData, &AdBuffData::Id> adBuffs_;
  Table<PremiumBuffData, &PremiumBuffData::IapDataId> premiumBuffs_;
  Table<PrivateBuffData, &PrivateBuffData::DataId> privateBuffs_;
  Table<DailyBuffData, &DailyBuffData::DayOfWeek> dailyBuffs_;
  Table<BonusGameRewardData, &BonusGameRewardData::LeagueId> bonusGameRewards_;
};
