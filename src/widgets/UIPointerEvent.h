// Reports when a finger is put down on its node, each frame until the finger is lifted, and when it is
// lifted.
#pragma once

#include "base/Event.h"
#include "engine/input/Touch.h"

class UIPointerEvent : public TouchArea {
 public:
  Event<> onDown, onPressed, onUp;
  bool IsDown = false;

  void pressed(Vec2) override {
    IsDown = true;
    onDown();
  }
  void frame() override {
    if (IsDown) onPressed();
  }
  void released(Vec2, bool) override {
    IsDown = false;
    onUp();
  }
};
