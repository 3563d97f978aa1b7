// Buttons and toggles.
#pragma once

#include <functional>
#include <string>

#include "engine/input/Touch.h"

struct Sprite;

// Calls `clicked` when the player taps it, then plays its sound. A disabled button is half transparent, or
// shows the sprite `off`, and still stops touches.
class Button : public TouchArea {
 public:
  std::function<void()> clicked;
  std::string sound = "SOUND_SFX_BUTTON";

  bool interactable() const { return interactable_; }
  void setInteractable(bool interactable);
  // Does what a tap on the button does.
  void click();

  void pressed(Vec2 point) override;
  void moved(Vec2 point, bool inside) override;
  void released(Vec2 point, bool tapped) override;
  void hidden() override;
  void bind() override;
  bool set(std::string_view attribute, std::string_view value) override;

 protected:
  void sink(bool down);  // shrinks a little while the finger is on it

 private:
  bool interactable_ = true, enabledAtFirst_ = true;
  bool down_ = false;
  std::string offSprite_;
  const Sprite* onSprite_ = nullptr;
};

class ToggleGroup;

// A switch. Its child "On" is shown while it is on, "Off" while it is off.
class Toggle : public TouchArea {
 public:
  std::function<void(bool)> changed;
  bool interactable = true;
  std::string sound = "SOUND_SFX_BUTTON";

  bool isOn() const { return on_; }
  void setOn(bool on);  // calls `changed` if the value changes
  void setOnSilently(bool on);

  void bind() override;
  void released(Vec2 point, bool tapped) override;
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  friend class ToggleGroup;
  void change(bool on, bool silently);
  void show();
  bool on_ = false;
};

// Turns the other toggles below its node off when one is turned on.
class ToggleGroup : public Component {
 public:
  bool mayAllBeOff = false;
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  friend class Toggle;
  void turnedOn(Toggle& on, bool silently);
};
