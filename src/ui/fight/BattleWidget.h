// The base class of views that show the current fight. They are redrawn in each frame.
#pragma once

#include <string>

#include "battle/Battle.h"
#include "engine/View.h"

class BattleWidget : public View {
 public:
  void frame() override { dirty(); }

 protected:
  static const Battle& battle() { return *Battle::Instance; }
  // Returns the damage dealt by the first unit of a side in this fight.
  static double damageOf(BattleTag side) {
    const BattleUnit* first = battle().GetBattleUnit(side, 0);
    return first ? first->TotalAttackDamage : 0;
  }
};

// Returns the boss's name, in most modes with its stage or the number of enemies left. Returns an empty text
// in modes without a boss.
std::string bossLine(const Battle& battle);
