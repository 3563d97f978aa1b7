#include "player/challenge/PlayerWorldBoss.h"

#include <utility>

#include "net/Messages.h"
#include "player/Rules.h"
#include "player/challenge/WorldBossContext.h"
#include "tables/CommonData.h"

void PlayerWorldBoss::StartWorldBossDamageBatching(int32 bossId) {
  telling_.stop();
  boss_ = bossId;
  worldBoss().SessionDamage = untold_ = 0;
  rewarded_ = false;
  telling_ = player().start(tellEachSecond());
}

void PlayerWorldBoss::AddWorldBossDamage(double damage) {
  if (boss_ <= 0 || damage <= 0) return;
  worldBoss().SessionDamage += damage;
  untold_ += damage;
}

void PlayerWorldBoss::StopWorldBossDamageBatching() {
  telling_.stop();
  tell();
  boss_ = 0;
}

Routine PlayerWorldBoss::tellEachSecond() {
  while (true) {
    co_await seconds(1);
    tell();
  }
}

void PlayerWorldBoss::tell() {
  // A report of nothing would leave the fight.
  if (untold_ > 0 && boss_ > 0 && isConnected())
    send(WorldBossDamageReqPacket{boss_, std::exchange(untold_, 0)});
}

void PlayerWorldBoss::GiveWorldBossParticipationReward() {
  const std::vector<RewardData> spoils = worldBoss().Spoils();
  if (std::exchange(rewarded_, true) || spoils.empty()) return;
  Change all;
  for (const RewardData& reward : spoils) player().GiveReward(reward);
  toast("TEXT_WORLD_BOSS_PARTICIPATION_REWARD", numberText(spoils[0].Value, "N0"));
}
