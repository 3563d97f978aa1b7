// What stands between the hero and his opponent's hit points, told in words. It is an estimate with rules of
// its own, simpler than the fight's. Defence and penetration are fractions: 0.35 is 35 %.
#pragma once

#include <string>
#include <vector>

#include "tables/BattleParameter.h"

struct BattleAdvice {
  BattleParameter hero, contents, enemy;  // `contents`: what the battle mode adds to the hero
  double witchApple = 0, weaknessExposure = 0, paralysis = 0;  // what the hero's skills take off a defence
  double skillSum = 0;                                         // the damage of all his skills

  // Takes the last four from the player's skills.
  void readSkills();
  std::vector<std::string> sections() const;
};
