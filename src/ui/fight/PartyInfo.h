// Shows the hit points of both sides of a fight. In fights with a boss, it also shows both names, and in some
// modes the hero's damage.
#pragma once

#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "ui/fight/BattleWidget.h"

class PartyInfo : public BattleWidget {
 public:
  void SetVisible(bool visible) { sliderBg->setActive(visible); }
  void created() override;

 private:
  PARTS((Node, sliderBg), (Node, namePlates), (Label, heroPartyName), (Label, enemyPartyName),
        (Node, damageSum), (Label, myTotalDamage, "sliderBg/damageSum/damage"), (Button, enemySkillDeck))
  void redraw() override;
  void showEnemySkillDeck();
};
