// Reports the damage in the fight against the world boss to the server, once a second.
#pragma once

#include "engine/Routine.h"
#include "records/GameEnums.h"

class PlayerWorldBoss {
 public:
  // Called when a fight begins, when the hero has dealt damage, and when the fight is over.
  void StartWorldBossDamageBatching(int32 bossId);
  void AddWorldBossDamage(double damage);
  void StopWorldBossDamageBatching();

  // Pays the reward for the damage in this fight, once. Without any damage, gives the entry back.
  void GiveWorldBossParticipationReward();

 private:
  void tell();
  Routine tellEachSecond();
  int32 boss_ = 0;  // 0 if there is no fight
  double unreportedDamage_ = 0;
  bool rewarded_ = false;
  RoutineHandle telling_;
};
