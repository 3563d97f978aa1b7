// The wide bar of a boss, under his name.
#include "engine/Templates.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "player/Rules.h"
#include "ui/fight/BattleWidget.h"

namespace {

class BossHpSlider : public BattleWidget {
  PARTS((Slider, slider), (Label, nameText))

  void shown() override { totalHp_ = 0; }
  void redraw() override {
    const BattleUnit* boss = battle().GetEnemyBattleUnit();
    if (!boss) return;
    nameText->setText(bossLine(battle()));
    totalHp_ = std::max(totalHp_, boss->BattleParam().Hp);
    slider->setValue(totalHp_ > 0 ? static_cast<float>(boss->PlayBattleParam().Hp / totalHp_) : 0);
  }

  double totalHp_ = 0;  // the most that he has had
};

COMPONENT(BossHpSlider)

}  // namespace
