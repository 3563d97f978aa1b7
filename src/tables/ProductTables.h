// The products that are sold for Vorn Cash or Vorn Points, their contents, passes and VIP tiers.
#pragma once

#include "tables/Table.h"

TABLE_ROW(IapData, (::MarketType, MarketType, "market"), (::IapType, IapType, "inapp_type"), (int32, DataId),
          // The product's id on the server and in the store.
          (std::string, ProductId), (std::string, NameAlias), (std::string, DescAlias),
          (std::string, PromotionText),
          // The league from which the product is offered; 0 or less: from the first. A VIP pass with a value
          // above 0 is a gift.
          (int32, FreeLeagueId),
          // The prices in Vorn Cash, dollars, won, Taiwan dollars and yen. The price in Vorn Points is a
          // tenth of the one in won.
          (int32, CashPrice), (float, BasePrice), (float, PriceKR), (float, PriceTWD), (float, PriceJPY),
          // The number of diamonds that the player gets.
          (int32, Value),
          // The VIP points that the player gets.
          (int32, ExtraRuby),
          // The duration is in days.
          (int32, Duration), (std::string, IconImg), (bool, IsNew, "new", anyCase),
          (bool, IsBest, "best", anyCase),
          // Whether the player gets the contents of a package twice. VIP points are given once.
          (bool, IsOnePlus, "one_plus", anyCase),
          // Not used by the game:
          (int32, BonusValue));

// The contents of a product, and how often it can be bought in each interval.
TABLE_ROW(PackageData, (int32, IapDataId),
          (::ChargingIntervalType, ChargingIntervalType, "purchase_interval"),
          (std::string, BackgroundTemplate, "bg_prefab"), (int16, PurchaseLimit),
          // How long a league package is offered, in minutes.
          (int16, PopUpDuration, "popup_duration"),
          (std::vector<AbilityInfo>, AbilityList, "ability_type_{}", "ability_value_{}", 2),
          (std::vector<RewardData>, RewardList, "reward_type_{}", "reward_data_id_{}", "reward_value_{}", 4));

// A pass has two achievements: one with rewards for everybody, and one for players who have bought the pass.
TABLE_ROW(PassData, (PassType, Type, "pass_type"), (int32, IapId), (int32, FreePassAchievementId, "free_id"),
          (int32, PaidPassAchievementId, "paid_id"), (int32, PrecedingAchievementId),
          (std::string, NameAlias), (std::string, DescAlias), (std::string, CurrentAlias));

TABLE_ROW(VipRow, (int32, DataId), (int32, VipPoint),
          (std::vector<RewardData>, RewardList, "reward_type_{}", "reward_data_id_{}", "reward_value_{}", 3));
struct VipData : VipRow {
  std::vector<AbilityInfo> AbilityList;  // the same abilities in each tier, including those with the value 0
};

class ProductTables {
 public:
  void read(TableReader& read);

  const IapData* GetIapData(std::string_view productId) const {
    return products_.rows().first([&](auto& product) { return product.ProductId == productId; });
  }
  const IapData* GetIapDataByDataId(MarketType market, IapType type, int32 id) const {
    return products_.find(market, type, id);
  }
  const IapData* GetIapDataByIndex(MarketType market, IapType type, int32 index) const {
    return products_.rows(market, type).row(index);
  }
  int32 GetIapDataCount(MarketType market, IapType type) const {
    return static_cast<int32>(products_.rows(market, type).size());
  }
  TableRows<IapData> GetIapDatas(MarketType market, IapType type) const {
    return products_.rows(market, type);
  }
  const PackageData* GetPackageData(int32 iapDataId) const { return packages_.find(iapDataId); }

  TableRows<PassData> GetPassData(PassType type) const { return passes_.rows(type); }
  // Returns the id of the product that opens the achievement, or 0 if there is none.
  int32 GetIapIdFromPass(int32 paidAchievementId) const;

  const VipData* GetVipData(int32 id) const {
    return vip_.rows().first([&](auto& tier) { return tier.DataId == id; });
  }
  // Returns the highest tier for this number of VIP points, or null below the first.
  const VipData* GetVipDataByPoint(int32 point) const {
    return vip_.rows().last([&](auto& tier) { return tier.VipPoint <= point; });
  }
  int32 GetVipDataCount() const { return static_cast<int32>(vip_.rows().size()); }

 private:
  Table<IapData, &IapData::MarketType, &IapData::IapType, &IapData::DataId> products_;
  Table<PackageData, &PackageData::IapDataId> packages_;
  Table<PassData, &PassData::Type> passes_;
  Table<VipData> vip_;
};
