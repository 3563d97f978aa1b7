// The damage of the fight against the world boss. The server hears of it once a second.
#pragma once

#include "engine/Routine.h"
#include "records/GameEnums.h"

class PlayerWorldBoss {
 public:
  // A fight
  void StartWorldBossDamageBatching(int32 bossId);
  void AddWorldBossDamage(double damage);
  void StopWorldBossDamageBatching();

  // By the fight's damage, once.
  void GiveWorldBossParticipationReward();

 private:
  void tell();
  Routine tellEachSecond();
  int32 boss_ = 0;  // 0: no fight
  double untold_ = 0;
  bool rewarded_ = false;
  RoutineHandle telling_;
};
