// The first tab of a hero's details: his stats, calculated from the player's state instead of the current
// fight.
#include <algorithm>

#include "app/Amounts.h"
#include "battle/BattleParameterCalculator.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/growth/Bonuses.h"
#include "ui/hero/HeroDetailPopup.h"
#include "ui/hero/StatRow.h"

namespace {

class HeroBattleParameter : public HeroDetailPanel {
  ROWS((StatRow, itemList))

  void redraw() override {
    using enum AbilityType;
    if (window().hero().Level == 0) return;
    const BattleParameter hero = BattleParameterCalculator::Calculate(window().hero(), store());
    std::vector<Stat> stats = {
        {DAMAGE, ToDamageString(hero.Damage)},
        {HP, ToDamageString(hero.Hp)},
        {CRITICAL_DAMAGE, ToDamageString(hero.CriticalDamage * 100) + "%"},
        {CRITICAL_PROB, formatText("{0:N2}%", hero.CriticalProb * 0.01)},
        {CRITICAL_RESIST, formatText("{0:N1}%", hero.CriticalResist * 0.01)},
        {DEFENSE, hero.Defense > 0 ? "1/" + ToDamageString(std::max(1.0, 1 / hero.Defense)) : "0"},
    };
    if (window().creature().ActiveSkillId >= 1)
      stats.push_back({SKILL_DAMAGE, formatText("{0:N0}%", hero.SkillDamage * 100)});
    itemList.fill(stats, [](StatRow& row, const Stat& stat) { row.show(stat); });
  }
};

}  // namespace

COMPONENT(HeroBattleParameter)
