// What the game knows about the world boss: its last known state, the player's entry into the fight, and the
// latest rankings.
//
//   if (worldBoss().MayEnter()) worldBoss().Enter(WorldBossContext::Entry::Free);
//   listen(WorldBossContext::KilledEvent, [this] { ... });
#pragma once

#include <map>
#include <vector>

#include "app/SingletonObject.h"
#include "player/Change.h"
#include "records/RewardData.h"
#include "records/messages/WorldBoss.h"

class WorldBossContext : public SingletonObject<WorldBossContext> {
 public:
  inline static Event<int32 /*boss*/, double /*hit points*/> HpChangedEvent;
  inline static Event<int32 /*boss*/, double /*hit points*/, DateTime> SpawnedEvent;
  inline static Event<> KilledEvent;
  inline static Event<const std::string& /*name*/> TimeScaledEvent;  // the boss has grown stronger
  inline static Event<int32 /*battle*/> EnteredEvent;                // the server has accepted the player

  static bool IsUnlocked();

  // The boss
  const WorldBossProperty& WorldBossProp() const { return boss_; }
  double RespawnSeconds() const;  // 0 while the boss is alive, and when it is due to come back
  bool IsRespawning() const { return RespawnSeconds() > 0; }

  // Entering. The entry is taken before the request, and given back if the fight doesn't begin.
  enum class Entry { Free, Advert };
  bool MayEnter() const;  // if not, shows the reason, unless the player is already entering
  void Enter(Entry entry);
  bool IsEntering() const { return entering_; }
  static void Leave(int32 bossId);  // tells the server that the player isn't in this fight any more

  // The last entry, and the damage that the hero has dealt since then.
  const WorldBossEnterResPacket& Session() const { return session_; }
  double SessionDamage = 0;
  std::vector<RewardData> Spoils() const;  // the rewards for that damage
  void SetSessionContext(const WorldBossEnterResPacket& entry);
  void ClearSession();  // forgets the boss, the other fighters and the damage, but not the player's totals

  // Returns the latest ranking of this type. Its list is absent until the first ranking has arrived.
  const WorldBossRankingResPacket& LatestRanking(WorldBossRankingType type) { return rankings_[type]; }
  WorldBossRankingType LastReceivedRankingType() const { return lastReceivedRankingType_; }

  void PreInit() override;

 private:
  void hearOfBoss();
  void entered(const WorldBossEnterResPacket& entry);
  void giveEntryBack();

  WorldBossProperty boss_;
  bool entering_ = false;
  WorldBossEnterResPacket session_;
  std::map<WorldBossRankingType, WorldBossRankingResPacket> rankings_;
  WorldBossRankingType lastReceivedRankingType_ = WorldBossRankingType::WEEKLY;
};

inline WorldBossContext& worldBoss() { return *WorldBossContext::Instance; }
