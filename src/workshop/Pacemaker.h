// Calculates how strong the enemies must be for the pace that is planned in assets/balance/pace.txt:
//
//   tools/in-empty-folder ./run --account new --autoplay --days 160 --plan
//
// The scripted player plays as usual, but wins each stage exactly when the plan says so. The program measures
// the strongest enemies that the hero could have beaten at that time, and prints the numbers for pace.txt.
// The new numbers affect the hero's growth a little, so run it twice.
#pragma once

#include <string>
#include <vector>

#include "base/Types.h"

class Hand;
class Script;

class Pacemaker {
 public:
  Pacemaker();  // reads the plan

  void climb(Script script, Hand& hand);
  std::string lists() const;

 private:
  // The hero's strength, measured in one fight near the beginning of a league. lists() returns the averages.
  struct Strength {
    double enemyHp = 0, enemyDamage = 0;  // of the strongest enemy that the hero could have beaten
    double blow = 0, cast = 0;            // damage of an attack, and of the best skill
  };
  int32 stageAt(double playedSeconds) const;
  void fight(Script script);
  void note(int32 stage, const Strength& strength);

  std::vector<double> starts_;  // when each league begins, in seconds of play
  std::vector<std::vector<Strength>> found_;
};
