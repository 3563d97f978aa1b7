// The hero's level, his stats, and the abilities that are bought with gold.
//
// There are four stats in each of four tiers. A tier lasts for ten thousand levels. At its end, all its stats
// rise to their maximum, and points that the player hasn't spent are lost.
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
  void CheckStatValue();  // resets the current tier's stats if too many points were spent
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
