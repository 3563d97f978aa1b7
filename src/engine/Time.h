// The game time and the real time of a frame. `scale` is the speed of game time: at 0 game time stands still,
// but frames and real time go on.
#pragma once

struct Time {
  static constexpr double fixedStep = 1.0 / 30;

  double now = 0, delta = 0;
  double realNow = 0, realDelta = 0;
  double scale = 1;

  void advance(double seconds) {
    realDelta = seconds;
    realNow += seconds;
    delta = seconds * scale;
    now += delta;
  }
};
