// A bar that shows a part, and a handle to set it where the player may.
#pragma once

#include <functional>

#include "engine/input/Touch.h"

class Image;

// Its child "Fill" shows the part and "Handle" stands at its end, where there are such.
class Slider : public DragArea {
 public:
  std::function<void(float)> changed;  // also while it is dragged
  std::function<void()> chosen;        // the finger has left it
  float low = 0, high = 1;
  bool wholeSteps = false;
  bool interactable = false;  // a bar that only shows leaves touches to what is around it

  float value() const { return value_; }
  void setValue(float value);  // within low and high; calls `changed` when it is a change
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
