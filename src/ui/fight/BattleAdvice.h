// Explains in words what protects the opponent against the hero. This is an estimate with simpler rules than
// the fight's. Defence and penetration are fractions: 0.35 is 35 %.
#pragma once

#include <string>
#include <vector>

#include "tables/BattleParameter.h"

struct BattleAdvice {
  BattleParameter hero, contents, enemy;  // `contents`: the hero's bonuses in this battle mode
  double witchApple = 0, weaknessExposure = 0, paralysis = 0;  // how much the hero's skills reduce a defence
  double skillSum = 0;                                         // the damage of all skills together

  // Sets witchApple, weaknessExposure, paralysis and skillSum from the player's skills.
  void readSkills();
  std::vector<std::string> sections() const;
};
