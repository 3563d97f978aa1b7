// The player who is logged in: the whole state, and all rules that change it. Other code uses a single class:
//
//   Player::Instance->GiveReward(reward);
//   listen(Player::OnPetChanged, [this] { ... });
//
// The functions of this class are declared in one file for each subject: PlayerMoney.h, PlayerPets.h and so
// on. PlayerAccess.h has shortcuts for code that works with the player's state.
#pragma once

#include "app/SingletonObject.h"
#include "base/Random.h"
#include "player/Fight.h"
#include "player/PlayerEvents.h"
#include "player/account/PlayerAds.h"
#include "player/account/PlayerAttendance.h"
#include "player/account/PlayerAudit.h"
#include "player/account/PlayerLogin.h"
#include "player/account/PlayerMail.h"
#include "player/account/PlayerMoney.h"
#include "player/account/PlayerOffline.h"
#include "player/account/PlayerQuotas.h"
#include "player/account/PlayerRewards.h"
#include "player/challenge/PlayerContents.h"
#include "player/challenge/PlayerLeague.h"
#include "player/challenge/PlayerPlunder.h"
#include "player/challenge/PlayerWorldBoss.h"
#include "player/equipment/PlayerEquipment.h"
#include "player/equipment/PlayerSkills.h"
#include "player/growth/PlayerArtifacts.h"
#include "player/growth/PlayerBonuses.h"
#include "player/growth/PlayerHero.h"
#include "player/growth/PlayerJewels.h"
#include "player/growth/PlayerMastery.h"
#include "player/growth/PlayerMedals.h"
#include "player/growth/PlayerOptions.h"
#include "player/growth/PlayerPets.h"
#include "player/growth/PlayerTraining.h"
#include "player/quests/PlayerQuests.h"
#include "player/quests/PlayerTitles.h"
#include "player/quests/PlayerTutorial.h"
#include "player/shop/PlayerDraws.h"
#include "player/shop/PlayerShop.h"
#include "player/social/PlayerChat.h"
#include "player/territory/PlayerFollowers.h"
#include "player/territory/PlayerTerritory.h"

class PropertyStorage;
struct UserProperty;

// Counts what the player has gained since the hunt or the power saving began.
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
  static constexpr const char* defaultName = "knight";  // for players who haven't chosen a name

  static constexpr float STORAGE_SYNC_INTERVAL = 15;
  static constexpr float PLAY_TIME_UPDATE_INTERVAL = 1;
  static constexpr float CHECK_NOTIFICATION_INTERVAL = 5;  // for measureHunt(): the name is misleading

  // A login may replace the state, so don't keep this reference.
  PropertyStorage& Storage() const { return *storage_; }
  const ::UserProperty& UserProperty() const;
  int64 UserNo() const;
  std::string UserName() const;
  bool ConnectSuccessReceived() const { return playing_; }  // true when the game has been set up

  // Uploads the state in the next frame.
  void ForceStorageSync() { propertySyncInterval_ += STORAGE_SYNC_INTERVAL; }

  PlayInfoData PlayInfo;            // since the hunt began
  PlayInfoData PlayInfoForLowMode;  // since power saving began
  void ResetPlayInfo() { PlayInfo = {}; }
  void ResetPlayInfoForLowMode() { PlayInfoForLowMode = {}; }

  // Whether the gold rush that a player buys for the whole server is running.
  bool premiumBuffOn = false;
  void UpdatePremiumBuff(DateTime expiredTime);

  // The player's choices on the equipment screens. They are saved on this device.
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

  Random chance;  // random numbers for all rules

  void PreInit() override;
  void frame() override;

 private:
  friend class PlayerLogin;
  void useStorage(Ref<PropertyStorage> storage);
  void initGame();
  void setUpGame();
  void reportResults();
  void playTimeTick();
  void measureHunt();
  void checkCompletedTraining();
  void checkCompletedFollowerQuest();
  Routine checkExpiredItem();
  void sweepExpired();

  Ref<PropertyStorage> storage_;
  bool playing_ = false;
  float propertySyncInterval_ = 0, playTimeUpdateInterval_ = 0;
  float checkNotificationInterval_ = CHECK_NOTIFICATION_INTERVAL;
};
