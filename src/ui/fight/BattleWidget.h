// What shows the running fight has no state of its own: it is redrawn each frame while it is seen.
#pragma once

#include <string>

#include "battle/Battle.h"
#include "engine/View.h"

class BattleWidget : public View {
 public:
  void frame() override { dirty(); }

 protected:
  static const Battle& battle() { return *Battle::Instance; }
  // What the first unit of a side has dealt in this fight.
  static double damageOf(BattleTag side) {
    const BattleUnit* first = battle().GetBattleUnit(side, 0);
    return first ? first->TotalAttackDamage : 0;
  }
};

// Whom the hero fights, and how far he has come with him. Empty in the modes without a boss.
std::string bossLine(const Battle& battle);
