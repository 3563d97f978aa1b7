#include "player/challenge/PlayerWorldBoss.h"

#include <utility>

#include "app/Items.h"
#include "net/Messages.h"
#include "player/Rules.h"
#include "player/challenge/WorldBossContext.h"
#include "records/messages/Connection.h"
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
  // What was told to a connection that has broken may be lost. The record that the server sends with a new
  // one shows what has arrived, unless a week has begun meanwhile.
  const Subscription connected = received<ReconnectSuccessResPacket>().subscribe([this](const auto&) {
    const double counted = store().WorldBossDamageProp->WeeklyDamage - worldBoss().Session().MyWeeklyDamage;
    if (counted >= 0) untold_ = std::max(0., worldBoss().SessionDamage - counted);
  });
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
  std::string share;
  for (const RewardData& reward : spoils) {
    player().GiveReward(reward);
    share += formatText("{0}{1} × {2:N0}", share.empty() ? "" : ", ",
                        GetItemName(reward.ItemType, reward.DataId), reward.Value);
  }
  toast("TEXT_WORLD_BOSS_PARTICIPATION_REWARD", share);
}
