// The effect of all bonuses on rewards.
#pragma once

#include "records/GameEnums.h"
#include "tables/BattleFormula.h"

class PlayerBonuses {
 public:
  // Returns the current reward multipliers. A rule that changes a bonus calls recount() on its Change; then
  // they are calculated again before the next read.
  const AbilityOption& AbilityOpt();
  void updateAbilityOption() { stale_ = true; }
  double GetRelicBuff(AbilityType type) const;  // 0.1 for ten percent
  int32 GetTerritorySoldierLevelSum() const;

 private:
  AbilityOption option_;
  bool stale_ = true;
};
