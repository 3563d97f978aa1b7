#include "player/Player.h"

#include <cmath>

#include "app/Application.h"
#include "app/SocialManager.h"
#include "net/BinaryLog.h"
#include "net/DataPlay.h"
#include "player/PlayerAccess.h"
#include "player/account/Deposits.h"
#include "player/challenge/WorldBossContext.h"
#include "player/social/Guild.h"
#include "player/territory/Buildings.h"
#include "tables/CommonData.h"

const UserProperty& Player::UserProperty() const { return *storage_->UserProp; }
int64 Player::UserNo() const { return storage_->UserNo(); }
std::string Player::UserName() const { return storage_->UserName(); }

void Player::PreInit() {
  useStorage(std::make_shared<PropertyStorage>(true));
  ServerProp = std::make_shared<ServerProperty>();
  hearLogin(*this);
  hearServer(*this);
  node().addChild("WorldBossContext").add<WorldBossContext>();
  node().addChild("Deposits").add<Deposits>();
  listen(Guild::GuildBuffChangedEvent, [] { Change().recount(); });
  listen(BinaryLog::OnTimeAway, [this](DateTime since) {
    lastUpdatedTime = since;
    sweepExpired();
    // If the player hasn't opened the last chest yet, it can still be doubled, so the longer absence stays.
    const OfflineRewardData unopened = offlineReward;
    GiveOfflineReward();
    if (unopened.OfflineTime > offlineReward.OfflineTime) offlineReward = unopened;
    ResetPlayInfo();
  });
  listen(SocialManager::OnSignIn, &Player::reportResults);
  listen(DataPlay::OnTablesChecked, [this] { checkEventSeason(); });
}

void Player::useStorage(Ref<PropertyStorage> storage) {
  storage_ = std::move(storage);
  BinaryLog::Instance->SetStorage(storage_);
}

// Called when the state is complete: prepares everything that depends on it and starts the game. If that
// fails, closes the game, because it must not be played with an incomplete state.
void Player::initGame() {
  try {
    setUpGame();
  } catch (const std::exception& error) {
    logError("the player's data can't be prepared: {}", error.what());
    Application::Quit();
  }
}

void Player::setUpGame() {
  prepareTutorialQuests();
  initContentQuota();
  checkEventSeason();
  checkEquipmentCollectionAchievement(CollectionType::EQUIPMENT);
  checkEquipmentCollectionAchievement(CollectionType::ACCESSORY);
  checkSkillCollectionAchievement(SkillCollectionType::ACTIVE);
  checkSkillCollectionAchievement(SkillCollectionType::PASSIVE);
  migrateExtendedTutorial();
  checkLeagueWinAchievement();
  checkLevelRewardAchievement();

  premiumBuffOn = ServerProp->PremiumBuffExpiredTime >= serverTime();
  if (AdsRemoved()) activatedAdBuffs.fill(true);
  start(checkExpiredItem());
  checkAchievementRepeatCount(AchievementDataId::NONE);
  checkCostumeFrameAchievement(AchievementDataId::NONE);
  deletePrecedingQuest();
  Change().recount();

  GiveOfflineReward();
  CheckStatValue();
  Adjust10000LvStat();
  Adjust20000LvStat();
  Adjust30000LvStat();
  Adjust40000LvStat();
  AdjustMaxHeroAbility();
  ResetPlayInfo();
  ResetPlayInfoForLowMode();
  if (UserName().empty()) storage_->UpdateUserName(defaultName);
  const auto language = static_cast<uint8>(DataGame::Instance->clientStoredData.Language);
  const bool isNewLanguage = account().LanguageCode != language;
  storage_->UpdateLanguageCode(language);
  DataPlay::Instance->GameStart();
  playing_ = true;
  BinaryLog::Instance->connectSuccessReceived = true;
  if (isNewLanguage) storage_->SendAll();  // the server uses it for the texts that it sends
  reportResults();
}

void Player::frame() {
  if (!playing_) return;
  float seconds = delta();
  propertySyncInterval_ += seconds;
  if (propertySyncInterval_ >= STORAGE_SYNC_INTERVAL) {
    propertySyncInterval_ = 0;
    storage_->SendAll();
  }
  playTimeUpdateInterval_ += seconds;
  if (playTimeUpdateInterval_ >= PLAY_TIME_UPDATE_INTERVAL) {
    playTimeUpdateInterval_ -= PLAY_TIME_UPDATE_INTERVAL;
    playTimeTick();
  }
  checkNotificationInterval_ += seconds;
  if (checkNotificationInterval_ >= CHECK_NOTIFICATION_INTERVAL) {
    checkNotificationInterval_ = 0;
    measureHunt();
  }
}

// Called once a second.
void Player::playTimeTick() {
  PlayInfo.TotalTime += 1;
  PlayInfoForLowMode.TotalTime += 1;
  Change change;
  change.quest(AchievementDataId::DAILY_PLAY_TIME).quest(AchievementDataId::PERMANENT_PLAY_TIME);
  if (isSwitchedOn("ENABLE_EVENT_ITEM_SHOP")) {
    for (auto quest : {AchievementDataId::EVENT_PLAY_TIME_1, AchievementDataId::EVENT_PLAY_TIME_2,
                       AchievementDataId::EVENT_PLAY_TIME_3, AchievementDataId::PASS_EVENT_PLAYTIME_FREE,
                       AchievementDataId::PASS_EVENT_PLAYTIME_PAID})
      change.quest(quest);
    // Each day of the special event has its own quest. SubId is already the number of the next day.
    auto attendance =
        storage_->GetAchievement(static_cast<int32>(AchievementDataId::SPECIAL_EVENT_ATTENDANCE));
    if (tables().ruleInt("ENABLE_EVENT_JACKPOT_OR_PLAYTIME") >= 2 && attendance)
      change.quest(static_cast<int32>(AchievementDataId::SPECIAL_EVENT_PLAY_TIME) - 2 + attendance->SubId);
  }
  checkCompletedTraining();
  checkCompletedFollowerQuest();
  checkFollowerQuestRefreshTime();
}

// Measures every five seconds how fast the hero hunts. The rewards for hunting while the game is closed are
// calculated from this.
void Player::measureHunt() {
  constexpr int32 enoughKills = 600;
  constexpr float enoughTime = 600;
  if (PlayInfo.WinningCount < enoughKills || PlayInfo.TotalTime < enoughTime) return;
  int64 killsPerMinute =
      static_cast<int64>(static_cast<float>(PlayInfo.WinningCount) / PlayInfo.TotalTime * 60);
  if (killsPerMinute >= 2 && Fight.mode == BattleContentsType::HUNTING)
    UpdateItem(ItemType::HUNTING_LOG, account().CurrentLeagueNo, killsPerMinute, 0, true);
}

void Player::checkCompletedTraining() {
  DateTime now = serverTime();
  for (int32 id = 1; id <= tables().GetTrainingInfoDataCount(); ++id) {
    auto training = storage_->GetTraining(id);
    if (training && training->Progress && training->Finished <= now) CompleteTraining(id, 0, 0);
  }
}

void Player::checkCompletedFollowerQuest() {
  constexpr auto running = static_cast<uint8>(FollowerQuestProgressState::ON_GOING);
  constexpr auto done = static_cast<uint8>(FollowerQuestProgressState::GET_REWARD);
  DateTime now = serverTime();
  for (int32 slot = 0; slot < followerQuestSlots; ++slot) {
    auto quest = storage_->GetFollowerQuest(slot);
    if (!quest) return;
    if (quest->Progress != running || quest->Finished > now) continue;
    storage_->UpdateFollowerQuest(slot, quest->DataId, now, done);
    Change().raise(OnFollowerQuestCompleted);
  }
}

void Player::UpdatePremiumBuff(DateTime expiredTime) {
  ServerProp->PremiumBuffExpiredTime = expiredTime;
  premiumBuffOn = expiredTime >= serverTime();
  Change().recount();
}

void Player::reportResults() {
  auto& social = *SocialManager::Instance;
  if (!playing_ || !social.IsSignIn()) return;
  social.SetPlatformLeaderBoard(GooglePlayIds::LB_MAX_STAGE, account().MaxStageNo);
  if (std::isfinite(account().BattlePower))
    social.SetPlatformLeaderBoard(GooglePlayIds::LB_BATTLE_POWER, whole(account().BattlePower));
  if (auto hero = storage_->GetEquippedHero(CreatureType::KNIGHT))
    social.SetPlatformLeaderBoard(GooglePlayIds::LB_HERO_LEVEL, hero->Level);
  for (const auto& [id, achievement] : storage_->AchievementList) {
    std::string platformId = achievement->Finished ? GooglePlayIds::TryGetAchievement(id) : "";
    if (!platformId.empty()) social.SetPlatformAchievement(platformId, 100);
  }
}

bool Player::AutoEquipped() const { return DataGame::Instance->clientStoredData.AutoEquipped; }
bool Player::AutoSynthesis() const { return DataGame::Instance->clientStoredData.AutoSynthesis; }
bool Player::AutoEnhancement() const { return DataGame::Instance->clientStoredData.AutoEnhancement; }
void Player::SetAutoEquipped(bool on) {
  DataGame::Instance->clientStoredData.AutoEquipped = on;
  DataGame::Instance->SaveClientStoredData();
}
void Player::SetAutoSynthesis(bool on) {
  DataGame::Instance->clientStoredData.AutoSynthesis = on;
  DataGame::Instance->SaveClientStoredData();
}
void Player::SetAutoEnhancement(bool on) {
  DataGame::Instance->clientStoredData.AutoEnhancement = on;
  DataGame::Instance->SaveClientStoredData();
}
