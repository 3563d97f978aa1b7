#include "player/challenge/WorldBossContext.h"

#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/account/Deposits.h"
#include "player/challenge/Challenges.h"
#include "records/messages/LoginData.h"
#include "tables/CommonData.h"

void WorldBossContext::PreInit() {
  hearOfBoss();
  listen(received<WorldBossEnterResPacket>(), &WorldBossContext::entered);
  listen(received<WorldBossEnterFailPacket>(), [] { toast("TEXT_WORLD_BOSS_ENTER_FAIL"); });
  listen(received<WorldBossRankingResPacket>(), [this](const WorldBossRankingResPacket& ranking) {
    lastReceivedRankingType_ = ranking.RankingType;
    if (ranking.RankingType != WorldBossRankingType::LIVE_TOP5) rankings_[ranking.RankingType] = ranking;
  });
  listen(received<WorldBossRankingResPacket, PROTOCOL::WORLD_BOSS_LIVE_TOP5_RES>(),
         [this](const WorldBossRankingResPacket& best) {
           lastReceivedRankingType_ = WorldBossRankingType::LIVE_TOP5;
           rankings_[lastReceivedRankingType_] = best;
         });
}

void WorldBossContext::hearOfBoss() {
  listen(received<ConnectWorldBossNotifyPacket>(), [this](const ConnectWorldBossNotifyPacket& news) {
    const WorldBossProperty before = boss_;
    for (const Ref<WorldBossProperty>& boss : news.PropList)
      if (boss) boss_ = *boss;
    // If the game was paused or offline when the boss died, it only learns of the death here.
    if (before.CurrentHp > 0 && (boss_.CurrentHp <= 0 || boss_.SpawnTime != before.SpawnTime)) KilledEvent();
  });
  listen(received<WorldBossHpNotifyPacket>(), [this](const WorldBossHpNotifyPacket& news) {
    boss_.BossId = news.BossId;
    boss_.CurrentHp = news.CurrentHp;
    HpChangedEvent(news.BossId, news.CurrentHp);
  });
  listen(received<WorldBossKillNotifyPacket>(), [this](const WorldBossKillNotifyPacket& news) {
    if (news.Prop) boss_ = *news.Prop;
    KilledEvent();
  });
  listen(received<WorldBossSpawnNotifyPacket>(), [this](const WorldBossSpawnNotifyPacket& news) {
    boss_.BossId = news.BossId;
    boss_.CurrentHp = boss_.MaxHp = news.MaxHp;
    boss_.SpawnTime = news.SpawnTime;
    boss_.RespawnTime = {};
    SpawnedEvent(news.BossId, news.MaxHp, news.SpawnTime);
  });
}

bool WorldBossContext::IsUnlocked() {
  constexpr int32 withoutRule = 2100;
  const int32 stage = tables().ruleInt("CONTENTS_LIMIT_FOR_WORLD_BOSS");
  return account().MaxStageNo >= (stage > 0 ? stage : withoutRule);
}

double WorldBossContext::RespawnSeconds() const {
  return boss_.CurrentHp > 0 ? 0 : std::max(0., boss_.RespawnTime.secondsSince(serverTime()));
}

bool WorldBossContext::MayEnter() const {
  if (entering_) return false;
  const char* hindrance = !IsUnlocked()    ? "TEXT_WORLD_BOSS_LOCKED"
                          : IsRespawning() ? "TEXT_WORLD_BOSS_RESPAWN_WAITING"
                          : !isConnected() ? "TEXT_WORLD_BOSS_ENTER_FAIL"
                                           : nullptr;
  if (hindrance) toast(hindrance);
  return !hindrance;
}

void WorldBossContext::Enter(Entry entry) {
  const Quota quota = entry == Entry::Free ? worldBossEntries : worldBossAdverts;
  Change change;
  if (entering_ || !quota.spend(change, "UQ, WBE, cur:{0}")) return;
  entering_ = true;
  Deposits::Instance->beginFight(change.receipt());
  send(WorldBossEnterReqPacket{entry == Entry::Advert}, [context = Weak<WorldBossContext>(this)] {
    if (context) context->giveEntryBack();
  });
  if (entry == Entry::Advert) change.quest(AchievementDataId::DAILY_SHOW_ADS);
}

// The server removes a player who reports a damage of 0.
void WorldBossContext::Leave(int32 bossId) { send(WorldBossDamageReqPacket{bossId, 0}); }

void WorldBossContext::entered(const WorldBossEnterResPacket& entry) {
  const WorldBossData* boss = tables().GetWorldBossData(entry.BossId);
  if (!boss) return giveEntryBack();
  entering_ = false;
  SetSessionContext(entry);
  EnteredEvent(boss->BattleId);
}

void WorldBossContext::SetSessionContext(const WorldBossEnterResPacket& entry) {
  session_ = entry;
  SessionDamage = 0;
}

std::vector<RewardData> WorldBossContext::Spoils() const {
  const WorldBossChallengeRewardData* tier = tables().GetWorldBossChallengeReward(SessionDamage);
  if (SessionDamage <= 0 || !tier || tier->RewardValue <= 0) return {};
  std::vector<RewardData> spoils{{tier->RewardType, 0, tier->RewardValue}};
  if (isOpen("CONTENTS_LIMIT_FOR_ELIXIR_2") && tier->RewardValue2 > 0)
    spoils.push_back({tier->RewardType2, tier->RewardDataId2, tier->RewardValue2});
  return spoils;
}

void WorldBossContext::ClearSession() {
  session_.BossId = 0;
  session_.CurrentHp = session_.MaxHp = 0;
  session_.Participants.clear();
  SessionDamage = 0;
}

void WorldBossContext::giveEntryBack() {
  entering_ = false;
  Deposits::Instance->entryBack()();
}
