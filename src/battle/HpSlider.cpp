/*
 * Lends pooled bars to units and keeps each one above its unit while its time runs. ShowFor() sets
 * that time, and UpdateUi() counts it down, places the bar and moves both sliders. A hidden bar
 * has scale 0 but stays in the pool's hands or with its unit until giveBack().
 */
#include "battle/HpSlider.h"

#include "app/Popup.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "widgets/RisingNumber.h"

HpSlider* HpSlider::takeFor(BattleUnit& unit, const char* address) {
  Lease bar = ObjectPool::Instance->GetObject(address, Popup::canvasNearest());
  auto* slider = bar ? bar->get<HpSlider>() : nullptr;
  if (slider) slider->target_ = &unit;
  return slider;
}

void HpSlider::giveBack() {
  HideImmediate();
  ObjectPool::Instance->ReleaseObject(&node());
}

void HpSlider::ShowFor(float seconds) {
  if (!target_ || target_->IsDied()) return HideImmediate();
  visibleFor_ = seconds;
}

void HpSlider::HideImmediate() {
  visibleFor_ = 0;
  // With 0 here, the next UpdateUi() takes the maximum afresh from the unit.
  totalHp_ = 0;
  slider->setValue(1);
  backSlider->setValue(1);
  node().scale = {0, 0};
}

void HpSlider::UpdateUi(float height) {
  if (visibleFor_ <= 0) return;
  visibleFor_ -= delta();
  const BattleUnit* unit = target_.get();
  if (visibleFor_ <= 0 || !unit) {
    node().scale = {0, 0};
    return;
  }
  const Battle& battle = *Battle::Instance;
  const Vec2 place = battle.onCanvas(unit->getCenterPos() + Vec2{0, height * unit->UiHeight()});
  node().setCanvasPosition(place);
  // The bar shrinks with the field while a menu is open. A monster's bar is hidden while it would cover the
  // hero.
  node().scale = battle.node().scale;
  const Vec2 size = node().size() * node().scale;
  const auto* room = node().parent()->get<NumberRoom>();
  if (unit->MyTag() == BattleTag::Monster && room &&
      room->coversHero({place.x - size.x / 2, place.y, size.x, size.y}))
    node().scale = {0, 0};

  double full = unit->BattleParam().Hp;
  if (unit->CostumeChanging || full <= 0) return;
  if (totalHp_ == 0) {
    totalHp_ = full;
    backSlider->setValue(1);
  }
  // If the maximum falls while the bar is in use, the larger old one still counts: 400 hit points
  // after a fall from 1000 to 800 show as 0.4, not 0.5.
  auto part = static_cast<float>(unit->PlayBattleParam().Hp / std::max(full, totalHp_));
  slider->setValue(part);
  part = slider->value();
  // Shows the lost part of the hit points for a moment.
  float behind = backSlider->value();
  // The limit of 1 keeps a long frame from overshooting.
  behind += (part - behind) * std::min(delta() * 3.5f, 1.f);
  // Healing moves the back slider up at once.
  backSlider->setValue(behind <= part + 0.03f ? part : behind);
}

COMPONENT(HpSlider)
