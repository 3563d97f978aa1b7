// A button that acts when it is pressed, and repeatedly while it is held: first after half a second, then 20
// times a second, with more and more steps at once. An action that buys levels should buy `count` of them.
//
//   row.actionBtn->SetAction([this, id](int count) { Player::Instance->LevelUpMedal(id, count); });
//
// The hold goes on when the finger leaves the button, and pauses while the button is disabled. It ends when a
// window opens above the button. In a template, `pressed` sets the scale of the pressed button. These
// attributes are times in seconds: `delay` until the first repetition, `interval` between repetitions,
// `increase` until the count grows, and the shortest time between two `effects` or two `sounds`.
#pragma once

#include <functional>
#include <string>

#include "engine/widgets/Button.h"

class UIButton : public Button {
 public:
  using DoAction = std::function<void(int count)>;
  using DoActionEffect = std::function<void()>;

  // With `booster`, the count grows up to 51 instead of 5.
  void SetAction(DoAction action, bool booster = false);
  // Calls `effect` when the button acts, but at most ten times a second.
  void SetEffect(DoActionEffect effect) { effectAction_ = std::move(effect); }

  float Scale = 1.075f;  // while it is pressed
  float ActionDelayTime = 0.5f, ActionIntervalTime = 0.05f, ActionCountIncreaseTime = 1;
  float MaxEffectPerformedTime = 0.1f, MaxSoundPerformedTime = 0.2f;

  bool hasAction() const { return doAction_ != nullptr; }
  bool isHeld() const { return isBtnDown_; }

  void pressed(Vec2 point) override;
  void moved(Vec2 point, bool inside) override;
  void released(Vec2 point, bool tapped) override;
  void hidden() override;
  void frame() override;
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  void playSound();
  void act(int count);
  bool isCovered() const;

  DoAction doAction_;
  DoActionEffect effectAction_;
  bool booster_ = false, isBtnDown_ = false;
  Vec2 spot_;  // where the finger was put down, on the button, which may move with its list
  float untilAction_ = 0, untilIncrease_ = 0, untilEffect_ = 0, untilSound_ = 0;
  int actionCountPerOnce_ = 1;
};
