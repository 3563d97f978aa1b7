#include "tables/BattleParameter.h"

#include "base/Format.h"

std::string BattleParameter::ToString() const {
  return formatText(
      "hp:{0:N0}, dmg:{1:N0}, criDmg:{2:N0}, defense:{3}, penetration:{4}, skillDmg:{5:N0}, defense:{6}, "
      "penetration:{7}",
      Hp, Damage, CriticalDamage, Defense * 100, Penetration * 100, SkillDamage, SkillDefense * 100,
      SkillPenetration * 100);
}
