// A bar that shows a value. If `interactable` is set, the player can change the value by touching the bar.
#pragma once

#include <functional>

#include "engine/input/Touch.h"

class Image;

// If there is a child "Fill", it shows the value; a child "Handle" is placed at its end.
class Slider : public DragArea {
 public:
  std::function<void(float)> changed;  // also while it is dragged
  std::function<void()> chosen;        // the finger has left the screen
  float low = 0, high = 1;
  bool wholeSteps = false;
  bool interactable = false;  // if not, touches go to the widgets around it

  float value() const { return value_; }
  void setValue(float value);  // within low and high; calls `changed` if the value changes
  void setValueSilently(float value);

  bool takesTouch() const override { return interactable; }
  bool answers() const override { return interactable; }
  void pressed(Vec2 point) override;
  void moved(Vec2 point, bool inside) override;
  void released(Vec2 point, bool tapped) override;
  void bind() override;
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  float value_ = 0;
};
