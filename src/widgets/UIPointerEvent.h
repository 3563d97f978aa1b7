// Reports when a finger touches its node, in each frame while it stays there, and when it leaves.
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
