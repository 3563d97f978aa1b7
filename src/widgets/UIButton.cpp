#include "widgets/UIButton.h"

#include <algorithm>

#include "app/PopupManager.h"
#include "engine/Attributes.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/widgets/Image.h"

void UIButton::SetAction(DoAction action, bool booster) {
  doAction_ = std::move(action);
  booster_ = booster;
}

void UIButton::playSound() {
  if (!sound.empty() && engine().playSound) engine().playSound(sound);
}

void UIButton::act(int count) {
  if (auto action = doAction_) action(count);  // a copy, because the action may replace doAction_
}

void UIButton::pressed(Vec2 point) {
  node().squeeze = Scale;
  isBtnDown_ = true;
  untilAction_ = ActionDelayTime;
  untilIncrease_ = ActionCountIncreaseTime;
  untilEffect_ = untilSound_ = 0;
  actionCountPerOnce_ = 1;
  spot_ = node().onCanvas().back(point);
  if (!interactable()) return;
  act(1);
  if (auto effect = effectAction_) effect();
  playSound();
}

void UIButton::moved(Vec2, bool inside) {
  if (!inside) node().squeeze = 1;
}

void UIButton::released(Vec2, bool) {
  node().squeeze = 1;
  isBtnDown_ = false;
}

void UIButton::hidden() {
  Button::hidden();
  isBtnDown_ = false;
}

// Returns whether another window is above the pressed place. Toasts and flying rewards don't count, because
// they take no touches.
bool UIButton::isCovered() const {
  const Node* top = engine().input.hit(node().onCanvas()(spot_));
  return top && top->above<StackPopup>() != node().above<StackPopup>();
}

void UIButton::frame() {
  if (isBtnDown_ && isCovered()) isBtnDown_ = false;
  if (!isBtnDown_) return;
  float dt = delta();
  auto due = [dt](float& left, float interval) {
    left -= dt;
    if (left > 0) return false;
    left += interval;  // due at most once per frame, even if the frame was slow
    return true;
  };
  untilEffect_ -= dt;
  untilSound_ -= dt;
  if (due(untilAction_, ActionIntervalTime) && interactable()) {
    act(actionCountPerOnce_);
    if (untilEffect_ <= 0) {
      untilEffect_ = MaxEffectPerformedTime;
      if (auto effect = effectAction_) effect();
    }
    if (untilSound_ <= 0) {
      untilSound_ = MaxSoundPerformedTime;
      playSound();
    }
  }
  if (!due(untilIncrease_, ActionCountIncreaseTime)) return;
  if (ActionIntervalTime <= dt)  // frames are slow: do less in each
    actionCountPerOnce_ = std::max(1, actionCountPerOnce_ - 1);
  else if (booster_ && actionCountPerOnce_ <= 49)
    actionCountPerOnce_ += 5;
  else if (!booster_ && actionCountPerOnce_ <= 4)
    ++actionCountPerOnce_;
}

bool UIButton::set(std::string_view attribute, std::string_view value) {
  const std::pair<std::string_view, float*> numbers[] = {{"pressed", &Scale},
                                                         {"delay", &ActionDelayTime},
                                                         {"interval", &ActionIntervalTime},
                                                         {"increase", &ActionCountIncreaseTime},
                                                         {"effects", &MaxEffectPerformedTime},
                                                         {"sounds", &MaxSoundPerformedTime}};
  for (auto [name, number] : numbers)
    if (name == attribute) {
      *number = numberOf(value);
      return true;
    }
  return Button::set(attribute, value);
}

TAG("hold", Image, UIButton)
