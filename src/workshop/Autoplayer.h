// A regular player: he follows the guide, claims what waits, uses every system that is open (Habits.h), and
// climbs the ladder until he loses. He has only his Hand, so what stops him would stop a person.
#pragma once

#include "base/Random.h"
#include "workshop/Habits.h"
#include "workshop/Hand.h"

struct AchievementData;

class Autoplayer {
 public:
  Autoplayer(Script script, std::function<bool()> isOver)
      : script_(script), hand_(script, std::move(isOver)) {}

  // One sitting, until it is over.
  void play();
  // What the guide asks for just now, as far as he can, and its reward. False when it stays undone.
  bool doQuest();

 private:
  void followGuide(const AchievementData& quest);
  void followHabits(Habit::When when);
  void spendDiamonds();
  void climb();
  void hunt(double seconds);

  Script script_;
  Hand hand_;
  Random whims_;
};
