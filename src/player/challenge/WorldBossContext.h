// What the game knows of the world boss: his state as the server has last told it, the player's entry into
// the fight, and the latest rankings. It comes and goes with the player's model.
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
  inline static Event<const std::string& /*his name*/> TimeScaledEvent;  // he has grown stronger
  inline static Event<int32 /*battle*/> EnteredEvent;                    // the server has let the player in

  static bool IsUnlocked();

  // The boss
  const WorldBossProperty& WorldBossProp() const { return boss_; }
  double RespawnSeconds() const;  // 0 while he lives, and once he is due
  bool IsRespawning() const { return RespawnSeconds() > 0; }

  // The way in. An entry is taken before the server is asked, and comes back when the fight doesn't begin.
  enum class Entry { Free, Advert };
  bool MayEnter() const;  // if not, the player is told why
  void Enter(Entry entry);
  bool IsEntering() const { return entering_; }

  // The last entry, and the damage that the hero has dealt since.
  const WorldBossEnterResPacket& Session() const { return session_; }
  double SessionDamage = 0;
  std::vector<RewardData> Spoils() const;  // what that damage is worth
  void SetSessionContext(const WorldBossEnterResPacket& entry);
  void ClearSession();  // of his boss, company and damage; the player's totals at that entry stay

  // Without a list until the first of its kind has come.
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
