#include <algorithm>

#include "app/PopupManager.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "engine/widgets/Label.h"
#include "ui/fight/BattleAdvice.h"

// The advice for the fight that was running when the window opened. Without an opponent, the window closes at
// once.
class BattleAdvicePopup : public StackPopup {
  ROW(ItemWiget, (Label, formula, "Formula"))
  ROWS((ItemWiget, itemList))

  void OnActivated() override {
    const BattleUnit* hero = Battle::Instance->GetHeroBattleUnit(CreatureType::KNIGHT);
    const BattleUnit* enemy = Battle::Instance->GetEnemyBattleUnit();
    if (!hero || !enemy) return Hide();
    BattleAdvice advice{hero->BattleParam(), hero->PlayContentsBattleParam(), enemy->BattleParam()};
    advice.readSkills();
    // The last two sections help everybody, so they are shown first. The others only help against enemies
    // with defence, and the first leagues have none.
    std::vector<std::string> sections = advice.sections();
    std::ranges::rotate(sections, sections.end() - 2);
    itemList.fill(sections, [](ItemWiget& row, const std::string& text) { row.formula->setText(text); });
  }
};

COMPONENT(BattleAdvicePopup)
