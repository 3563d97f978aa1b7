// Finds how strong the enemies have to be for the pace that assets/balance/pace.txt plans:
//
//   tools/in-empty-folder ./run --account new --autoplay --days 160 --plan
//
// A regular player lives, but wins a stage when the plan has him there, neither before nor after. The enemies
// whom he could just have beaten by then make the lists for pace.txt. Growth follows them a little: do it
// twice.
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
  // What he brings to the beginning of a league, on average over some fights.
  struct Strength {
    double enemyHp = 0, enemyDamage = 0;  // of whom he could have beaten
    double blow = 0, cast = 0;            // of his sword, and of his best skill
  };
  int32 stageAt(double playedSeconds) const;
  void fight(Script script);
  void note(int32 stage, const Strength& strength);

  std::vector<double> starts_;  // of the leagues, in seconds of play
  std::vector<std::vector<Strength>> found_;
};
