// The hero's level, his stats, and the abilities that are bought with gold.
//
// The four stats have four tiers, one for each ten thousand levels. A hero who completes a tier gets its
// stats at their maximum, and starts the next tier with the points of its levels.
#pragma once

#include "records/GameEnums.h"
#include "records/Record.h"

struct HeroProperty;

class PlayerHero {
 public:
  static constexpr int32 highestHeroLevel = 40000;

  Ref<HeroProperty> GetMainHero() const;
  // Called after a hero has gained experience: raises his level if he has enough. If `dataId` is below 1, the
  // equipped hero of this type is meant.
  void HeroLevelUp(CreatureType type, int32 dataId);

  int32 GetStatLevel(StatType stat) const;
  void UpgradeStat(StatType stat, int32 count);  // buys fewer levels if there aren't enough points
  void CheckStatValue();  // resets the tier if more points were spent than the hero has
  void Adjust10000LvStat() { finishTier(1); }
  void Adjust20000LvStat() { finishTier(2); }
  void Adjust30000LvStat() { finishTier(3); }
  void Adjust40000LvStat() { finishTier(4); }

  int32 GetAbilityLevel(AbilityType ability) const;
  void UpgradeAbility(AbilityType ability, int32 count);  // buys fewer levels if there isn't enough gold
  void AdjustMaxHeroAbility();                            // pays back levels above the current maximum
  bool CheckHeroAbilityIsNotOpen(CreatureType creature, AbilityType ability) const;

  double GetExpScrollValue() const;
  bool UseExpScroll(CreatureType, int32 /*creature*/, int32 /*count*/) { return true; }

 private:
  void finishTier(int32 tier);
};
