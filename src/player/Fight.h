// The current fight, as far as the player's rules need to know it. The battle keeps it up to date.
#pragma once

#include "records/GameEnums.h"

struct BattleParameter;

struct Fight {
  BattleContentsType mode = BattleContentsType::NONE;
  int32 stageNo = 0;
  // In the league: true if the fight is for the next stage, false if the player has already won this stage.
  bool rankerChallenge = true;

  // `hero` has the hero's full stats. `heroNow` has his current stats, with the hit points that he has left.
  // Both are null while there is no hero on the field.
  const BattleParameter* hero = nullptr;
  const BattleParameter* heroNow = nullptr;
};
