#include "ui/main/CanvasMain.h"

#include <map>

#include "app/Amounts.h"
#include "app/Application.h"
#include "app/LocalNotification.h"
#include "app/Popup.h"
#include "app/SocialManager.h"
#include "app/SoundManager.h"
#include "engine/Templates.h"
#include "net/DataServer.h"
#include "player/PlayerAccess.h"
#include "player/growth/LevelProgress.h"
#include "ui/main/Navigation.h"
#include "ui/rewards/ItemAcquisitionPopup.h"
#include "ui/shared/HeroName.h"
#include "widgets/ItemSlot.h"

namespace {

// Music of the modes that always play the same piece. Hunting and the relic war play the music of the map,
// the league changes between several pieces, and in a plunder the last music continues.
const std::map<BattleContentsType, const char*> modeMusic = {
    {BattleContentsType::DUNGEON, "SOUND_BGM_DUNGEON"},
    {BattleContentsType::PROMOTION, "SOUND_BGM_PROMOTION"},
    {BattleContentsType::DUEL, "SOUND_BGM_DUEL"},
    {BattleContentsType::RAID, "SOUND_BGM_RAID"},
    {BattleContentsType::TOWER, "SOUND_BGM_TOWER"},
    {BattleContentsType::DEFENSIVE_BATTLE, "SOUND_BGM_DEFENSE"},
    {BattleContentsType::DEVILS_WORLD, "SOUND_BGM_DEVILS_WORLD"},
    {BattleContentsType::WORLD_BOSS, "SOUND_BGM_WORLD_BOSS"}};

}  // namespace

void CanvasMain::created() {
  listen(Player::OnTutorialQuestShortcut, &CanvasMain::openContents);
  listen(Player::OnNicknameChanged, &CanvasMain::updateUI);
  listen(Player::OnLeagueChanged, &CanvasMain::updateUI);
  listen(Player::OnSpecialReleased, &CanvasMain::showUnlocked);
  listen(Player::OnItemAcquired, [](const std::vector<RewardData>& rewards) {
    PopupManager::Instance->ShowPopup<ItemAcquisitionPopup>("ItemAcquisitionPopup")->Show(rewards);
  });
  listen(Player::OnContentsOpen, &CanvasMain::moveMenu);
  listen(Battle::OnBattleChanged, &CanvasMain::BattleChanged);
  listen(Battle::OnBattleReady, [this] { fadeCurtain(0, 0.5); });
  listen(Battle::OnBattleCleanUp, [this] { fadeCurtain(1, 0.9); });
  listen(Battle::OnBattleStarted, [this] { ShowTopFrame(Battle::Instance->BattleContentsType()); });
  listen(Battle::OnGoBackLeague, [](BattleContentsType left) {
    if (left != BattleContentsType::RELIC_WAR) openPopup("ChallengePopup");
  });
  listen(engine().input.touched, &CanvasMain::touched);
  listen(engine().input.back, &CanvasMain::back);

  btnMainMenu->clicked = [] {
    if (!mayOpenMenuOrToast()) return;
    openPopup("UIMainMenu");
    SoundManager::Instance->PlaySFX("SOUND_SFX_BUTTON");
  };
  btnShop->clicked = [this] { ShowShop(); };
  btnChallenge->clicked = [this] { ShowChallenge(); };
  btnEvent->clicked = [this] { ShowEventItem(); };
  btnPartyInfo->clicked = [] { openPopup("CharacterInfo"); };
  btnSetting->clicked = [] { openPopup("SettingPopup"); };
  textGold->value = [] { return account().Gold; };
}

void CanvasMain::started() {
  imageWorldMask->opacity = 1;
  updateUI();
  leagueBgmNo_ = engine().visualRandom.range(1, 4);
  scheduleNotifications();
  if (DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::PrologueTalkOver])
    Player::Instance->SendGreetingsChat();
}

void CanvasMain::scheduleNotifications() {
  LocalNotification::ClearNotifications();
  if (!DataGame::Instance->clientStoredData.Push) return;
  // The gifts come by the server's time, and reminders by the device's.
  const DateTime here = Application::clock().localTime(), now = DataServer::Instance->GetServerTime();
  auto remind = [=](const char* title, const char* text, int hour) {
    LocalNotification::SimpleNotification(GetText(title), GetText(text), LocalNotification::TimeRange::SELECT,
                                          here.addSeconds(now.date().addHours(hour).secondsSince(now)));
  };
  remind("TEXT_DAILY_GIFT_1_TITLE", "TEXT_DAILY_GIFT_1_DESC", 12);
  remind("TEXT_DAILY_GIFT_2_TITLE", "TEXT_DAILY_GIFT_2_DESC", 21);
}

void CanvasMain::fadeCurtain(float alpha, double seconds) {
  engine().tweens.killOf(*imageWorldMask);
  engine().tweens.play(fadeTo(*imageWorldMask, alpha, seconds));
}

void CanvasMain::SetLowMode(bool on) {
  lowMode_ = on;
  player().ResetPlayInfoForLowMode();
  SoundManager::Instance->SetMuted(on);
  // The game continues behind the dark screen, but transparent nodes take no touches and no time to draw.
  // Dialogs on the top canvas are still visible.
  PopupManager::Instance->canvas(PopupManager::CanvasType::Popup).opacity = on ? 0 : 1;
  for (Node* layer : node().parent()->children()) {
    if (layer->name == "Canvas LowMode")
      layer->setActive(on);
    else
      layer->opacity = on ? 0 : 1;
  }
}

// Ends power saving for sounds and popups, because they survive the change to another scene.
void CanvasMain::destroyed() {
  if (!lowMode_ || !SoundManager::Instance || !PopupManager::Instance) return;
  SoundManager::Instance->SetMuted(false);
  PopupManager::Instance->canvas(PopupManager::CanvasType::Popup).opacity = 1;
}

void CanvasMain::ShowTopFrame(BattleContentsType type) {
  for (Node* frame : {uiTopFrame.get(), uiMoneyFrame.get(), uiTopMenuFrame.get()})
    frame->setActive(allowsMenus(type));
}

void CanvasMain::BattleChanged(BattleContentsType type) {
  ShowTopFrame(type);
  uiHuntingFrame->setActive(type == BattleContentsType::RELIC_WAR);
  playMusic(type);
  prevContentsType_ = type;
  continuousBattleMode_ = Battle::Instance->ContinuousBattleMode();
}

void CanvasMain::playMusic(BattleContentsType type) {
  const Battle& battle = *Battle::Instance;
  auto playMap = [](int32 mapId) {
    const MapData& map = tables().GetMapData(mapId);
    if (!map.SoundName.empty()) SoundManager::Instance->PlayBGM(map.SoundName);
  };
  if (modeMusic.contains(type)) return SoundManager::Instance->PlayBGM(modeMusic.at(type));
  if (type == BattleContentsType::LEAGUE) return playLeagueMusic();
  if (type == BattleContentsType::HUNTING)
    if (const HuntingData* region = battle.huntingRegion(battle.StageNo)) playMap(region->MapId);
  if (type == BattleContentsType::RELIC_WAR)
    if (const RelicWarData* region = tables().GetRelicWarDataByBattleId(battle.StageNo))
      playMap(region->MapId);
}

void CanvasMain::playLeagueMusic() {
  const Battle& battle = *Battle::Instance;
  int32 league = battle.LeagueData() ? battle.LeagueData()->DataId : 0;
  auto playTrack = [this] {
    SoundManager::Instance->PlayBGM(formatText("SOUND_BGM_LEAGUE_{0}", leagueBgmNo_));
  };
  if (prevContentsType_ != BattleContentsType::LEAGUE || prevLeagueId_ != league ||
      continuousBattleMode_ != battle.ContinuousBattleMode()) {
    if (battle.ContinuousBattleMode())
      SoundManager::Instance->PlayBGM("SOUND_BGM_LEAGUE_4");
    else
      playTrack();
  } else if (battle.RankerChallenge()) {
    if (battle.StageNo != prevBattleStageNo_ && battle.StageNo % 5 == 0) {
      leagueBgmNo_ = (leagueBgmNo_ - 1 + engine().visualRandom.range(1, 3)) % 3 + 1;  // another of the three
      playTrack();
    }
    prevBattleStageNo_ = battle.StageNo;
  }
  prevLeagueId_ = league;
}

void CanvasMain::updateUI() {
  if (const LeagueData* league = tables().GetLeagueByDataId(player().GetCurrentLeagueId()))
    badgeOfRank->setSprite("UI_LeagueIcon", league->IconImg);
  textName->setText(heroName(store()));
}

void CanvasMain::frame() {
  announceNextUnlock();
  updateHero();
  updatePower();
  textPower->node().opacity = battlePowerUpdate->isShown() ? 1 - battlePowerUpdate->node().opacity : 1;
  if (lowMode_)
    Popup::ClearNotifications();  // toasts would light up the dark screen, or appear too late
  else
    Popup::Process();
  imgChallengeLocked->setActive(!isOpen("CONTENTS_LIMIT_FOR_DUNGEON"));
  btnEvent->node().setActive(isSwitchedOn("ENABLE_EVENT_ITEM_SHOP"));
}

void CanvasMain::updateHero() {
  Ref<HeroProperty> hero = store().GetHero(CreatureType::KNIGHT, 1);
  if (!hero) return;
  const double part = levelProgress(*hero).part;
  sliderExp->setValueSilently(static_cast<float>(part));
  const std::pair<int32, double> progress{hero->Level, part};
  if (std::exchange(progress_, progress) == progress) return;
  textLevel->setText(GetText("TEXT_USER_LEVEL_INFO", hero->Level));
  textExp->setText(formatText("{0:F2}%", part * 100));
}

void CanvasMain::updatePower() {
  double power = Battle::Instance->TotalBattlePower;
  if (std::isnan(power)) return;
  double before = std::exchange(prevBattlePower_, power);
  if (before < 0 || (power == before && !textPower->text().empty())) return;
  textPower->setText(ToDamageString(power));
  // The first value after the start isn't a gain, and a gain below 1 would be shown as "+0".
  if (before > 0 && power - before >= 1) battlePowerUpdate->SetData(before, power);
  SocialManager::Instance->SetPlatformLeaderBoard(GooglePlayIds::LB_BATTLE_POWER, whole(power));
}

void CanvasMain::touched(Vec2 point) {
  if (!isShown()) return;
  Lease burst = CreateEffectFromObjectPool(node(), "UIEffect/BalloonPopExplosion", 1.05);
  if (burst) burst->setCanvasPosition(point);
}

void CanvasMain::back() {
  if (PopupManager::Instance->GetPopupCount() > 0) return PopupManager::Instance->ClosePopup();
  Popup::ShowOKCancel({.title = GetText("TEXT_APP_CLOSE_TITLE"),
                       .content = GetText("TEXT_APP_CLOSE_DESC"),
                       .onOK = [] { Application::Quit(); },
                       .cancel = true});
}

void CanvasMain::openMenu(const std::string& popup) {
  if (mayOpenMenuOrToast()) openPopup(popup);
}
void CanvasMain::ShowShop() { openMenu("ShopPopup"); }
void CanvasMain::ShowChallenge() { openMenu("ChallengePopup"); }
void CanvasMain::ShowEventItem() { openMenu("EventPopup"); }

void CanvasMain::openContents(TutorialQuestType type) {
  switch (destinationOf(type).menu) {
    case Menu::Character:
      openMenu("UIMainMenu");
      return TutorialShortcutEvent(type);
    case Menu::Shop:
      ShowShop();
      return TutorialShortcutEvent(type);
    case Menu::Challenge:
      ShowChallenge();
      return TutorialShortcutEvent(type);
    case Menu::MyInfo:
      openPopup("CharacterInfo");
      return;
    case Menu::Guild:
      return openMenu("GuildPopup");
    default:
      return;  // UIWorld opens the other menus
  }
}

void CanvasMain::moveMenu(NotificationType type) {
  PopupManager::Instance->HideAllPopups();
  openMenu("UIMainMenu");
  ContentsMoveEvent(type);
}

void CanvasMain::showUnlocked(const std::string& text, NotificationType type) {
  updateUI();
  if (!text.empty()) unlocks_.push_back({text, type});
  announceNextUnlock();
}

void CanvasMain::announceNextUnlock() {
  if (unlocks_.empty() || PopupManager::Instance->GetPopupCount() > 0) return;
  // The button leads to a menu, so the news also waits until no challenge is running or about to begin.
  for (auto mode : {Battle::Instance->BattleContentsType(), Battle::Instance->ReservedBattleContentsType()})
    if (mode != BattleContentsType::NONE && !allowsMenus(mode)) return;
  const Unlock unlock = std::move(unlocks_.front());
  unlocks_.pop_front();
  Popup::Announce(
      unlock.text, [type = unlock.type] { Player::Instance->InvokeContentsOpen(type); },
      formatText("UI_Unlock/{0}", destinationOf(unlock.type).tab));
}

COMPONENT(CanvasMain)
