// A bar with the hit points of the hero's side, or of the enemy's side with side="enemy" in the template. A
// second bar shows lost hit points for a moment.
#include "app/Amounts.h"
#include "battle/Soldier.h"
#include "engine/Templates.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "ui/fight/BattleWidget.h"

namespace {

class PartyHp : public BattleWidget {
 public:
  void created() override;
  void shown() override;
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  PARTS((Slider, slider), (Slider, backSlider), (Label, hpText))
  void redraw() override;

  BattleTag side_ = BattleTag::Character;
  double totalHp_ = 0;  // hit points when the bar is full
};

bool PartyHp::set(std::string_view attribute, std::string_view value) {
  if (attribute != "side") return false;
  side_ = value == "enemy" ? BattleTag::Monster : BattleTag::Character;
  return true;
}

void PartyHp::created() {
  listen(Battle::OnBattleEnd, [this] {
    const BattleUnit* first = battle().GetBattleUnit(side_, 0);
    if (!first || first->IsDied()) backSlider->setValue(0);
  });
}

void PartyHp::shown() {
  totalHp_ = 0;
  backSlider->setValue(1);
}

void PartyHp::redraw() {
  constexpr float trailSpeed = 3, trailSnap = 0.015f;
  // A guild battle ends when the hero dies, even if his soldiers are alive.
  const bool heroAlone = side_ == BattleTag::Character && battle().isGuildBattle();
  double now = 0, full = 0;
  for (const BattleUnit* unit : battle().units(side_)) {
    if (heroAlone && unit != battle().GetCharacter()) continue;
    now += unit->IsDied() ? 0 : std::max(unit->PlayBattleParam().Hp, 0.);
    full += unit->BattleParam().Hp;
  }
  totalHp_ = std::max(totalHp_, full);
  hpText->setText(ToDamageString(now));
  slider->setValue(now > 0 ? static_cast<float>(now / totalHp_) : 0);

  const float front = slider->value();
  float trail = backSlider->value();
  if (front >= trail) return;
  trail += (front - trail) * std::min(delta() * trailSpeed, 1.f);
  backSlider->setValue(front > trail - trailSnap ? front : trail);
}

COMPONENT(PartyHp)

}  // namespace
