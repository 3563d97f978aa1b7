#include "ui/shared/LevelRow.h"

#include "base/Format.h"
#include "engine/Templates.h"
#include "ui/shared/GrowthEffects.h"

void LevelButton::show(const LevelStep& step, WhenPoor whenPoor) {
  step_ = step;
  const bool full = step.isAtMaximum();
  maxText->setActive(full);
  for (Node* part : {&name->node(), &icon->node(), &value->node()}) part->setActive(!full);
  if (step.price.currency == ItemType::NONE)
    setPrice(formatText("+{0}", step.count));
  else
    setPrice(step.price);
  hold->setInteractable(whenPoor == WhenPoor::Tell ? !full && !step.refused : step.canTake());
}

void LevelButton::onHold(UIButton::DoAction raise, Node& target, std::string effect, float scale) {
  hold->SetAction([this, raise = std::move(raise)](int count) {
    taken_ = step_.canTake();
    raise(count);
  });
  hold->SetEffect([this, &target, effect = std::move(effect), scale] {
    if (taken_ && !effect.empty()) CreateEffectFromObjectPool(target, effect, enchantSeconds, scale);
  });
}

void LevelRow::show(const LevelStep& step, const Texts& texts, LevelButton::WhenPoor whenPoor) {
  titleText->setText(texts.title);
  abilityText->setText(texts.ability);
  levelText->setText(texts.level);
  progress->setValue(step.partDone());
  button().show(step, whenPoor);
}

COMPONENT(LevelButton)
