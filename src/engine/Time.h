// The time of a frame. Game time runs at `scale` and stands still at 0, while frames and real time go on.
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
