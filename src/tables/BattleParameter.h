// The stats of a fighter.
#pragma once

#include "tables/Table.h"

// Critical chances and resistance are in 1/10000; defence and penetration are fractions.
TABLE_ROW(BattleNumbers, (double, Hp), (double, Damage), (double, CriticalProb), (double, CriticalDamage),
          (double, CriticalResist), (double, Defense), (double, Penetration), (double, SkillDamage),
          (double, SkillDefense), (double, SkillPenetration), (double, AttackSpeed), (double, MoveSpeed));

struct BattleParameter : BattleNumbers {
  std::array<double, 20> UpperCriticalDamageList{};  // chances of the extra hits after a critical hit

  std::string ToString() const;
};
