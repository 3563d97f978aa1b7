// The hero's level, stats and abilities that gold buys.
//
// Four stats come in four tiers, one for each ten thousand levels. Who passes a tier gets all that he could
// have made of it, and begins the next one with the points of its levels.
#pragma once

#include "records/GameEnums.h"
#include "records/Record.h"

struct HeroProperty;

class PlayerHero {
 public:
  static constexpr int32 highestHeroLevel = 40000;

  Ref<HeroProperty> GetMainHero() const;
  // After experience was gained; of the equipped hero of the type when the id is below 1.
  void HeroLevelUp(CreatureType type, int32 dataId);

  int32 GetStatLevel(StatType stat) const;
  void UpgradeStat(StatType stat, int32 count);  // as far as the points go
  void CheckStatValue();                         // gives back the tier's points when there are less than none
  void Adjust10000LvStat() { finishTier(1); }
  void Adjust20000LvStat() { finishTier(2); }
  void Adjust30000LvStat() { finishTier(3); }
  void Adjust40000LvStat() { finishTier(4); }

  int32 GetAbilityLevel(AbilityType ability) const;
  void UpgradeAbility(AbilityType ability, int32 count);  // as far as the gold goes
  void AdjustMaxHeroAbility();                            // pays back what is above today's maximum
  bool CheckHeroAbilityIsNotOpen(CreatureType creature, AbilityType ability) const;

  double GetExpScrollValue() const;
  bool UseExpScroll(CreatureType, int32 /*creature*/, int32 /*count*/) { return true; }

 private:
  void finishTier(int32 tier);
};
