#include "player/challenge/PlayerWorldBoss.h"

#include <limits>
#include <utility>

#include "app/Items.h"
#include "net/NetworkManager.h"
#include "player/PlayerAccess.h"
#include "player/account/Deposits.h"
#include "player/challenge/WorldBossContext.h"
#include "records/messages/Connection.h"
#include "tables/CommonData.h"

namespace {

// `unreportedDamage_` has this value after the connection broke, because some reports may be lost. The next
// login shows how much damage has arrived. Adding damage doesn't change the value, and it is never sent.
constexpr double unknown = -std::numeric_limits<double>::infinity();

}  // namespace

void PlayerWorldBoss::StartWorldBossDamageBatching(int32 bossId) {
  telling_.stop();
  boss_ = bossId;
  worldBoss().SessionDamage = unreportedDamage_ = 0;
  rewarded_ = false;
  telling_ = player().start(tellEachSecond());
}

void PlayerWorldBoss::AddWorldBossDamage(double damage) {
  if (boss_ <= 0 || damage <= 0) return;
  worldBoss().SessionDamage += damage;
  unreportedDamage_ += damage;
}

void PlayerWorldBoss::StopWorldBossDamageBatching() {
  tell();
  boss_ = 0;
}

Routine PlayerWorldBoss::tellEachSecond() {
  // Reports may be lost when the connection breaks. After the reconnect, the server's record shows how much
  // damage has arrived, and the rest is reported again.
  const Subscription lost =
      NetworkManager::ConnectionLostEvent.subscribe([this] { unreportedDamage_ = unknown; });
  const Subscription connected = received<ReconnectSuccessResPacket>().subscribe([this, boss = boss_](auto&) {
    const double counted = store().WorldBossDamageProp->WeeklyDamage - worldBoss().Session().MyWeeklyDamage;
    unreportedDamage_ = counted >= 0 ? std::max(0., worldBoss().SessionDamage - counted) : 0;
    if (boss_ > 0 || unreportedDamage_ == 0) return;
    // The fight is already over: reports the rest at once. The 0 makes the player leave the fight.
    for (double damage : {std::exchange(unreportedDamage_, 0), 0.})
      send(WorldBossDamageReqPacket{boss, damage});
  });
  while (true) {
    co_await seconds(1);
    tell();
  }
}

void PlayerWorldBoss::tell() {
  // Don't report a damage of 0: the server would remove the player from the fight.
  if (unreportedDamage_ <= 0 || boss_ <= 0 || !isConnected()) return;
  // The server counts the entry from the first attack on. So if the game is closed or killed now, the player
  // gets the reward for the damage, and not the entry.
  if (!rewarded_) Deposits::Instance->replaceEntry(worldBoss().Spoils());
  send(WorldBossDamageReqPacket{boss_, std::exchange(unreportedDamage_, 0)});
}

void PlayerWorldBoss::GiveWorldBossParticipationReward() {
  if (std::exchange(rewarded_, true)) return;
  if (worldBoss().SessionDamage <= 0) return Deposits::Instance->entryBack()();
  Deposits::Instance->keepEntryPaid();
  const std::vector<RewardData> spoils = worldBoss().Spoils();
  if (spoils.empty()) return;
  Change all;
  std::string share;
  for (const RewardData& reward : spoils) {
    player().GiveReward(reward);
    share += formatText("{0}{1} × {2:N0}", share.empty() ? "" : ", ",
                        GetItemName(reward.ItemType, reward.DataId), reward.Value);
  }
  toast("TEXT_WORLD_BOSS_PARTICIPATION_REWARD", share);
}
