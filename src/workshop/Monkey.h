// A player who taps, holds, drags, types and goes back at random, while the connection breaks and hours pass:
// ./fuzz screens. The same seed repeats the same actions.
#pragma once

#include <map>
#include <string>

#include "base/Random.h"
#include "workshop/Script.h"

class Engine;
class TouchArea;

class Monkey {
 public:
  Monkey(Engine& engine, Script script, uint64 seed) : engine_(engine), script_(script), random_(seed) {}

  // Throws std::runtime_error with what is wrong, for example an error in the log, an amount below 0, or a
  // window that can't be closed.
  void play(int actions);

 private:
  struct Action;
  static const Action actions[];
  struct Target {
    TouchArea* widget = nullptr;
    Vec2 place;
  };

  template <class Widget>
  Target choose();
  void press(Vec2 place, double seconds);

  void tap();
  void tapTwice();
  void hold();
  void drag();
  void type();
  void goBack();
  void watch();
  void cutConnection();
  void goAway();
  void findWayOut();

  void check() const;

  Engine& engine_;
  Script script_;
  Random random_;
  int errorsBefore_ = 0;
  // How often each widget was touched, by its path. Rarely touched widgets are chosen more often.
  std::map<std::string, int> touches_;
};
