// What all bonuses together make of rewards.
#pragma once

#include "records/GameEnums.h"
#include "tables/BattleFormula.h"

class PlayerBonuses {
 public:
  // Reward multipliers, as of now: whoever changes a bonus calls recount() on the Change, and they are
  // reckoned anew before they are next read.
  const AbilityOption& AbilityOpt();
  void updateAbilityOption() { stale_ = true; }
  double GetRelicBuff(AbilityType type) const;  // 0.1 for ten percent
  int32 GetTerritorySoldierLevelSum() const;

 private:
  AbilityOption option_;
  bool stale_ = true;
};
