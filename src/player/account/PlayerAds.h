// VIP levels, and the rewards for adverts: four buffs and some packages.
#pragma once

#include <array>

#include "records/GameEnums.h"

class PlayerAds {
 public:
  static constexpr int32 vipLevels = 30;
  // Returns the achievement that counts the points of a VIP level and knows whether its reward was claimed.
  static constexpr int32 vipAchievement(int32 level) {
    return static_cast<int32>(AchievementDataId::VIP_REWARD) - 1 + level;
  }

  int32 GetVipPoint() const;
  int32 GetVipLevel() const;
  double GetVipBenefits(AbilityType type) const;  // 0.1 for ten percent
  void GiveVipReward(int32 vipLevel);

  bool AdsRemoved() const;
  bool AdBuffActivated(int32 dataId) const;  // `dataId`: 1 to 4
  void ApplyAdBuff(int32 dataId);
  void GetAdsReward(IapType iapType, ContentQuotaType quotaType, int32 subType);

  std::array<bool, 4> activatedAdBuffs{};
};
