// Tells when a finger comes down on its node, each frame while it stays, and when it leaves.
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
