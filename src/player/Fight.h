// The running fight, as far as the player's rules must know it. The battle keeps it up to date.
#pragma once

#include "records/GameEnums.h"

struct BattleParameter;

struct Fight {
  BattleContentsType mode = BattleContentsType::NONE;
  int32 stageNo = 0;
  bool rankerChallenge = true;  // in the league: for the next stage, not for one that was won before

  // The hero's full stats, and those that he fights with: his health is what is left of it. Null while there
  // is no hero on the field.
  const BattleParameter* hero = nullptr;
  const BattleParameter* heroNow = nullptr;
};
