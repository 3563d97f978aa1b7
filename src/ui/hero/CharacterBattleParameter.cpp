// The hero's stats without the bonuses of the current fight, and his bonuses for gold and experience. A tap
// on one shows where it can be raised.
#include "app/Amounts.h"
#include "battle/Battle.h"
#include "battle/Soldier.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "player/PlayerAccess.h"
#include "player/growth/Bonuses.h"
#include "ui/hero/StatEnhanceInfoPopup.h"
#include "ui/hero/StatRow.h"

namespace {

std::vector<Stat> statsOf(const Soldier& soldier, const AbilityOption& rewards) {
  using enum AbilityType;
  constexpr double allDigitsUpTo = 10'000;
  const BattleParameter& hero = soldier.BattleParam();
  const double usualSpeed = tables().GetCreature(player().GetMainHero()->DataId)->BattleParameter.MoveSpeed;
  return {
      {DAMAGE,
       hero.Damage > allDigitsUpTo ? ToDamageString(hero.Damage) : std::to_string(whole(hero.Damage))},
      {HP, ToDamageString(soldier.MaxHp())},
      {CRITICAL_DAMAGE, formatText("{0:N2}%", hero.CriticalDamage * 100)},
      {CRITICAL_PROB, formatText("{0:N2}%", hero.CriticalProb * 0.01)},
      {CRITICAL_RESIST, formatText("{0:N1}%", hero.CriticalResist * 0.01)},
      {DEFENSE, formatText("{0:N2}%", hero.Defense * 100)},
      {PENETRATION, formatText("{0:N2}%", hero.Penetration * 100)},
      {SKILL_DAMAGE, formatText("{0:N0}%", hero.SkillDamage * 100 + 100)},
      {SKILL_DEFENSE, formatText("{0:N2}%", hero.SkillDefense * 100)},
      {SKILL_PENETRATION, formatText("{0:N2}%", hero.SkillPenetration * 100)},
      {MOVE_SPEED, formatText("{0:N1}%", (hero.MoveSpeed - usualSpeed) * 100)},
      {ATTACK_SPEED, formatText("{0:N1}%", hero.AttackSpeed * 100)},
      {GOLD, formatText("{0:N0}%", rewards.GoldRewardUp * 100)},
      {EXP, formatText("{0:N0}%", rewards.ExpRewardUp * 100)},
  };
}

class CharacterBattleParameter : public View {
  struct ItemWiget : StatRow {
    PARTS((Button, plusBtn, ""))
  };
  ROWS((ItemWiget, itemList))

  void redraw() override {
    const Soldier* hero = Battle::Instance->GetCharacter();
    if (!hero) return;
    itemList.fill(statsOf(*hero, player().AbilityOpt()), [](ItemWiget& row, const Stat& stat) {
      row.show(stat);
      row.plusBtn->clicked = [ability = stat.ability] { StatEnhanceInfoPopup::Show(ability); };
    });
  }
};

}  // namespace

COMPONENT(CharacterBattleParameter)
