#include "ui/settings/SettingPopup.h"

#include "app/Application.h"
#include "app/LocalNotification.h"
#include "app/Popup.h"
#include "app/SocialManager.h"
#include "app/SoundManager.h"
#include "engine/Templates.h"
#include "engine/widgets/Slider.h"
#include "net/DataPlay.h"
#include "net/NetworkManager.h"
#include "player/PlayerAccess.h"
#include "ui/main/Navigation.h"
#include "ui/settings/Links.h"
#include "ui/shared/HeroName.h"

namespace {

constexpr int touchesToReset = 10;

ClientStoredData& stored() { return DataGame::Instance->clientStoredData; }

void showIcon(Node& row, bool on) {
  row.find("iconOn")->setActive(on);
  row.find("iconOff")->setActive(!on);
}

// Connects a row of the window with a field of the saved settings.
void bindSlider(Node& row, float& volume, std::function<void()> changed = {}) {
  Slider& slider = *row.below<Slider>();
  slider.setValueSilently(volume);
  showIcon(row, volume > 0);
  slider.changed = [&row, &volume, changed](float value) {
    volume = value;
    showIcon(row, value > 0);
    if (changed) changed();
  };
  slider.chosen = [] { DataGame::Instance->SaveClientStoredData(); };
}

void bindSwitch(Node& row, bool& setting, std::function<void()> changed = {}) {
  Toggle& toggle = *row.below<Toggle>();
  toggle.setOnSilently(setting);
  showIcon(row, setting);
  toggle.changed = [&row, &setting, changed](bool on) {
    setting = on;
    DataGame::Instance->SaveClientStoredData();
    showIcon(row, on);
    if (changed) changed();
  };
}

void tell(const char* title, const char* content) {
  Popup::ShowOKCancel({.title = GetText(title), .content = GetText(content)});
}

void TryCloudSave() {
  const auto failed = [] { tell("TEXT_CLOUD_SAVE", "TEXT_CLOUD_SAVE_FAIL"); };
  if (!DataGame::Instance->SaveClientStoredData()) return failed();
  SocialManager::Instance->SaveDataIntoPlatformCloud(
      [] {
        store().SendAll();
        tell("TEXT_CLOUD_SAVE", "TEXT_CLOUD_SAVE_SUCCESS");
      },
      failed);
}

// Loads the account's key from the cloud and closes the game. The next start logs in with this key.
void loadFromCloud() {
  SocialManager::Instance->LoadDataFromPlatformCloud(
      [] {
        Popup::ShowOKCancel({.title = GetText("TEXT_CLOUD_LOAD"),
                             .content = GetText("TEXT_CLOUD_LOAD_SUCCESS"),
                             .onOK = &Application::Quit,
                             .onlyOK = true});
      },
      [] { tell("TEXT_CLOUD_LOAD", "TEXT_CLOUD_LOAD_FAIL"); });
}

void TryCloudLoad() {
  if (!SocialManager::Instance->HasOtherHeroInCloud()) return loadFromCloud();
  Popup::ShowOKCancel({.title = GetText("TEXT_CLOUD_LOAD"),
                       .content = GetText("TEXT_CLOUD_LOAD_OTHER_HERO", heroName(store())),
                       .onOK = &loadFromCloud,
                       .cancel = true});
}

}  // namespace

void SettingPopup::created() {
  bindSettings();
  bindMenu();
  saveId->clicked = [this] { account().UserAgreement ? CloudSave() : openPopup("UserAgreement"); };
  loadId->clicked = [this] { CloudLoad(); };
  resetBtn->clicked = [this] { countResetTouch(); };
  redrawOn(SocialManager::OnSignIn);
}

void SettingPopup::bindSettings() {
  bindSlider(*bgm, stored().BGMVolume, [] { SoundManager::Instance->SetBGMVolume(stored().BGMVolume); });
  bindSlider(*soundFx, stored().SFXVolume);
  bindSwitch(*pushAlarm, stored().Push, [] {
    if (stored().Push && !LocalNotification::RequestPermission()) toast("TEXT_SETTING_PUSH_REFUSED");
  });
  bindSwitch(*skillEffect, stored().ReservedBoolValues[Reserved::SkillEffects]);
  bindSwitch(*battleEffect, stored().ReservedBoolValues[Reserved::BattleEffects]);
}

void SettingPopup::bindMenu() {
  attendance->clicked = [] {
    openPopup("AttendancePopup");
    // The player may have closed the weekly gift with the back key, without taking it.
    if (player().IsWeeklyAttendanceAvailable()) openPopup("WeeklyAttendancePopup");
  };
  language->clicked = [] { openPopup("ChangeLanguage"); };
  country->clicked = [] { openPopup("SelectCountryPopup"); };
  coupon->clicked = [] { openPopup("CouponPopup"); };
  notices->clicked = [] { openPopup("NoticePopup"); };
  leaderboards->clicked = [] { SocialManager::Instance->ShowPlatformLeaderBoard(); };
  achievements->clicked = [] { SocialManager::Instance->ShowPlatformAchievement(); };
  signIn->clicked = [this] { SingInOut(); };
  deleteCharacter->clicked = [this] { DeleteCharacter(); };
  linkTo(*goToSns, communityAddress());
  linkTo(*ourGames, Application::addresses().otherGames);
  contactUs->clicked = &DataPlay::WriteToSupport;
  contactUs->node().setActive(!Application::addresses().supportMail.empty());
}

void SettingPopup::redraw() {
  signIn->node().setActive(!SocialManager::Instance->IsSignIn());
  foot->setText(GetText("TEXT_SETTING_FOOT", gameVersion, std::to_string(player().UserNo())));
}

void SettingPopup::transfer(CloudType type) {
  cloudType_ = type;
  if (SocialManager::Instance->IsSignIn()) return runCloudAction();
  const bool saving = type == CloudType::SAVE;
  Popup::ShowOKCancel({.title = GetText(saving ? "TEXT_CLOUD_SAVE" : "TEXT_CLOUD_LOAD"),
                       .content = GetText(saving ? "TEXT_TRY_SAVE_AFTER_LOGIN" : "TEXT_TRY_LOAD_AFTER_LOGIN"),
                       .onOK = [this] { ConnectSocial(); },
                       .cancel = true});
}

void SettingPopup::SingInOut() {
  if (SocialManager::Instance->IsSignIn()) return;
  cloudType_ = CloudType::NONE;
  ConnectSocial();
}

void SettingPopup::ConnectSocial() {
  NetworkManager::Instance->Loading(true);
  SocialManager::Instance->SignInPlatform([this](bool) {
    NetworkManager::Instance->Loading(false);
    start(ProcSelectCloudAction());
  });
}

// Waits until the player has signed in, and then saves to the cloud or loads from it. If signing in has
// failed, waits for another try, until the window is closed.
Routine SettingPopup::ProcSelectCloudAction() {
  co_await until([] { return SocialManager::Instance->IsSignIn(); });
  runCloudAction();
}

void SettingPopup::runCloudAction() {
  const CloudType type = std::exchange(cloudType_, CloudType::NONE);
  if (type == CloudType::SAVE) TryCloudSave();
  if (type == CloudType::LOAD) TryCloudLoad();
}

void SettingPopup::DeleteCharacter() {
  Popup::ShowOKCancel({.title = GetText("TEXT_NOTIFICATION_DELETE_CHARACTER_TITLE"),
                       .content = GetText("TEXT_DELETE_CHARACTER_DESC"),
                       .onOK = [] { send(DeleteUserReqPacket{}); },
                       .cancel = true});
}

// For testers: ten taps delete the account key on this device and in the cloud, so that the next start
// creates a new player.
void SettingPopup::countResetTouch() {
  if (++resetTouchCount_ != touchesToReset || !DataGame::Instance->IsTestMode) return;
  stored().Init();
  stored().SetLanguage(Application::deviceLanguage());
  DataGame::Instance->SaveClientStoredData();
  bindSettings();
  CloudSave();
}

COMPONENT(SettingPopup)
