// The current fight, as far as the player's rules need to know it. The battle keeps it up to date.
#pragma once

#include "records/GameEnums.h"

struct BattleParameter;

struct Fight {
  BattleContentsType mode = BattleContentsType::NONE;
  int32 stageNo = 0;
  // In the league: the fight is for the next stage, not for one that was won before.
  bool rankerChallenge = true;

  // The hero's full stats, and his current ones, where Hp is what is left. Both are null while there is no
  // hero on the field.
  const BattleParameter* hero = nullptr;
  const BattleParameter* heroNow = nullptr;
};
