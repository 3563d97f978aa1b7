// The logged-in player: the whole state, and every rule that changes it. It is one class for its callers,
//
//   Player::Instance->GiveReward(reward);
//   redrawOn(Player::OnPetChanged);
//
// and an area a file inside: PlayerMoney.h, PlayerPets.h and so on have the operations. Rules.h has what the
// rules themselves work with.
#pragma once

#include "app/SingletonObject.h"
#include "base/Random.h"
#include "player/Fight.h"
#include "player/PlayerAds.h"
#include "player/PlayerArtifacts.h"
#include "player/PlayerAttendance.h"
#include "player/PlayerAudit.h"
#include "player/PlayerBonuses.h"
#include "player/PlayerChat.h"
#include "player/PlayerContents.h"
#include "player/PlayerDraws.h"
#include "player/PlayerEquipment.h"
#include "player/PlayerEvents.h"
#include "player/PlayerFollowers.h"
#include "player/PlayerHero.h"
#include "player/PlayerJewels.h"
#include "player/PlayerLeague.h"
#include "player/PlayerLogin.h"
#include "player/PlayerMail.h"
#include "player/PlayerMastery.h"
#include "player/PlayerMedals.h"
#include "player/PlayerMoney.h"
#include "player/PlayerOffline.h"
#include "player/PlayerOptions.h"
#include "player/PlayerPets.h"
#include "player/PlayerPlunder.h"
#include "player/PlayerQuests.h"
#include "player/PlayerQuotas.h"
#include "player/PlayerRewards.h"
#include "player/PlayerShop.h"
#include "player/PlayerSkills.h"
#include "player/PlayerTerritory.h"
#include "player/PlayerTitles.h"
#include "player/PlayerTraining.h"
#include "player/PlayerTutorial.h"
#include "player/PlayerWorldBoss.h"

class PropertyStorage;
struct UserProperty;

// What the player has gained since some moment.
struct PlayInfoData {
  float TotalTime = 0;  // seconds
  int32 WinningCount = 0;
  double TotalDiamond = 0, TotalGold = 0, TotalExp = 0;
};

class Player : public SingletonObject<Player>,
               public PlayerEvents,
               public PlayerLogin,
               public PlayerMoney,
               public PlayerRewards,
               public PlayerQuotas,
               public PlayerMail,
               public PlayerAttendance,
               public PlayerOffline,
               public PlayerAds,
               public PlayerAudit,
               public PlayerChat,
               public PlayerDraws,
               public PlayerShop,
               public PlayerBonuses,
               public PlayerHero,
               public PlayerTraining,
               public PlayerSkills,
               public PlayerEquipment,
               public PlayerPets,
               public PlayerArtifacts,
               public PlayerMedals,
               public PlayerOptions,
               public PlayerMastery,
               public PlayerJewels,
               public PlayerLeague,
               public PlayerContents,
               public PlayerWorldBoss,
               public PlayerTerritory,
               public PlayerFollowers,
               public PlayerPlunder,
               public PlayerQuests,
               public PlayerTitles,
               public PlayerTutorial {
 public:
  static constexpr const char* defaultName = "knight";  // of those who haven't chosen one

  static constexpr float STORAGE_SYNC_INTERVAL = 15;
  static constexpr float PLAY_TIME_UPDATE_INTERVAL = 1;
  static constexpr float CHECK_NOTIFICATION_INTERVAL = 5;

  // A login may replace the state: ask for it each time.
  PropertyStorage& Storage() const { return *storage_; }
  const ::UserProperty& UserProperty() const;
  int64 UserNo() const;
  std::string UserName() const;
  bool ConnectSuccessReceived() const { return playing_; }  // the game has been set up

  void ForceStorageSync() { propertySyncInterval_ += STORAGE_SYNC_INTERVAL; }  // uploads with the next frame

  PlayInfoData PlayInfo;            // since the battle began
  PlayInfoData PlayInfoForLowMode;  // since power saving began
  void ResetPlayInfo() { PlayInfo = {}; }
  void ResetPlayInfoForLowMode() { PlayInfoForLowMode = {}; }

  // The buff that one player buys for the whole server.
  bool premiumBuffOn = false;
  void UpdatePremiumBuff(DateTime expiredTime);

  // What equipment screens do on their own; this device remembers it.
  bool AutoEquipped() const;
  bool AutoSynthesis() const;
  bool AutoEnhancement() const;
  void SetAutoEquipped(bool on);
  void SetAutoSynthesis(bool on);
  void SetAutoEnhancement(bool on);

  struct {
    int64 GuildNo = 0, UserNo = 0;
  } GuildAssaultTargetInfo;
  void SetGuildAssaultTargetInfo(int64 guildNo, int64 userNo) { GuildAssaultTargetInfo = {guildNo, userNo}; }

  ::Fight Fight;

  Random chance;  // of all rules

  void PreInit() override;
  void frame() override;

 private:
  friend class PlayerLogin;
  void useStorage(Ref<PropertyStorage> storage);
  void initGame();
  void setUpGame();
  void reportResults();
  void playTimeTick();
  void notificationTick();
  void checkCompletedTraining();
  void checkCompletedFollowerQuest();
  void checkAdsCooltime();
  Routine checkExpiredItem();
  void sweepExpired();

  Ref<PropertyStorage> storage_;
  bool playing_ = false;
  float propertySyncInterval_ = 0, playTimeUpdateInterval_ = 0;
  float checkNotificationInterval_ = CHECK_NOTIFICATION_INTERVAL;
};
