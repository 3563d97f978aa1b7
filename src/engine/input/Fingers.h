// Handles the fingers on a touch screen: the first finger presses and drags widgets, and two fingers together
// pinch, to zoom.
#pragma once

#include <optional>
#include <vector>

#include "engine/input/Input.h"

class Fingers {
 public:
  explicit Fingers(Input& input) : input_(input) {}

  void down(int64 id, Vec2 point);
  void move(int64 id, Vec2 point);
  void up(int64 id, Vec2 point);

 private:
  struct Finger {
    int64 id;
    Vec2 point;
  };
  Input& input_;
  std::vector<Finger> all_;
  std::optional<int64> pressing_;
  Vec2 lag_;  // how far the pressing finger moved while others were down: this isn't dragging
};
