// Both sides of a fight: their names and hit points, and the damage where that is what counts.
#pragma once

#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "ui/fight/BattleWidget.h"

// The hit points of a whole side; side="enemy" in the template for the other one. What was just lost is seen
// for a moment on a second bar.
class PartyHp : public BattleWidget {
 public:
  void created() override;
  void shown() override;
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  PARTS((Slider, slider), (Slider, backSlider), (Label, hpText))
  void redraw() override;

  BattleTag side_ = BattleTag::Character;
  double totalHp_ = 0;  // the most that the side has had in this fight
};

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
