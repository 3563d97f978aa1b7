#include "workshop/Showcase.h"

#include <map>

#include "app/AdMobManager.h"
#include "app/Application.h"
#include "app/DataGame.h"
#include "app/HelpPopup.h"
#include "app/Popup.h"
#include "app/ResourceManager.h"
#include "app/SceneUtil.h"
#include "app/SocialManager.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "net/DataPlay.h"
#include "player/PlayerAccess.h"
#include "records/messages/Ranking.h"
#include "ui/challenge/ChallengeResultPopup.h"
#include "widgets/TabStrip.h"

namespace {

using enum PopupManager::CanvasType;

// Calls that show a template with data, by the template's name, or by a special name if it has several
// variants.
const std::map<std::string, std::function<void()>> samples = {
    {"CommonPopup",
     [] {
       Popup::ShowOKCancel({.title = GetText("TEXT_APP_CLOSE_TITLE"),
                            .content = GetText("TEXT_APP_CLOSE_DESC"),
                            .onOK = &Application::Quit,
                            .cancel = true});
     }},
    {"Message",
     [] {
       Popup::ShowOKCancel({.title = GetText("UI_TEXT_LOCAL_DATA_SAVE_ERROR_TITLE"),
                            .content = GetText("UI_TEXT_LOCAL_DATA_SAVE_ERROR_DESC", "creature: row 3: id"),
                            .size = Popup::ExpandedSize});
     }},
    {"ConfirmPanel", [] { Popup::Confirm(GetText("TEXT_CC_QUESTION"), [] {}); }},
    {"Announcement", [] { Popup::Announce(GetText("TEXT_CLOUD_SAVE_SUCCESS"), [] {}); }},
    {"UnlockPanel",
     [] {
       Popup::Announce(
           GetText("TEXT_GROWTH_PET_OPEN"), [] {}, "UI_Unlock/GROWTH_PET");
     }},
    {"HelpPopup",
     [] { PopupManager::Instance->ShowPopup<HelpPopup>("HelpPopup", true, Top)->SetData("duel"); }},
    {"Notify",
     [] {
       for (const char* alias :
            {"TEXT_AD_LOADING_FAILURE", "TEXT_CLOUD_SAVE_SUCCESS", "TEXT_CLOUD_LOAD_FAIL"})
         Popup::Notification(GetText(alias), 2.5);
     }},
    {"RelicPlunderReward",
     [] {
       const ChallengeResult plunder = relicPlunderResult(1, 500);
       PopupManager::Instance->ShowPopup<ChallengeResultPopup>(plunder.popup)->SetData(plunder);
     }},
    {"RewardedAd", [] { AdMobManager::Instance->ShowRewardedAd(); }},
    {"InterstitialAd", [] { AdMobManager::Instance->ShowInterstital(); }},
    {"Loading", [] { SceneUtil::Loading("Loading", false); }},
    {"Prologue", [] { SceneUtil::Loading("Prologue", false); }},
    {"Rankers",
     [] {
       for (const char* name : {"Aldric", "Mira", "Tobias the Patient"}) {
         auto ranker = std::make_shared<StageRankingUser>();
         ranker->UserName = name;
         ranker->GuildName = "Dawn";
         ranker->CostumeId = static_cast<int16>(Player::Instance->StageRankerList.size() + 1);
         Player::Instance->StageRankerList.push_back(ranker);
       }
       SceneUtil::Loading("Loading", false);
     }},
    {"Leaderboards", [] { SocialManager::Instance->ShowPlatformLeaderBoard(); }},
};

// Creates a new player, whom the screens of the running game need.
void bringPlayer() {
  UserProperty& user = account();
  user.UserNo = 1;
  user.MaxStageNo = user.CurrentStageNo = user.CurrentLeagueNo = 1;
  store().AddHero(CreatureType::KNIGHT,
                  std::make_shared<HeroProperty>(
                      HeroProperty{.UserNo = 1, .Type = 1, .DataId = 1, .Level = 1, .EquipState = 1}));
  store().AddHeroStatus(std::make_shared<HeroStatusProperty>(HeroStatusProperty{.UserNo = 1, .DataId = 1}));
}

}  // namespace

void Showcase::open(const std::string& wanted, int page) {
  Engine& engine = Application::Instance->engine();
  if (!samples.contains(wanted) && !engine.templates->has(wanted))
    throw std::runtime_error("there is no template " + wanted);
  Node& scene = engine.replaceScene(wanted);
  engine.templates->make("Landscape", scene);
  scene.addLayer("Showcase").add<Showcase>(wanted, page);
}

void Showcase::started() {
  listen(engine().input.back, [] {
    if (PopupManager::Instance->GetPopupCount())
      PopupManager::Instance->ClosePopup();
    else
      Application::Quit();
  });
  start(prepare());
}
void Showcase::frame() { Popup::Process(); }

Routine Showcase::prepare() {
  DataGame::Instance->Load();
  ResourceManager::Instance->LoadAll();
  DataPlay::Instance->CreateObjectPool();
  co_await until([] { return ResourceManager::Instance->GetLoadingProgressAll() >= 1; });
  bringPlayer();
  if (wanted_ != "Main") engine().templates->make("Battle", node())->setActive(false);
  if (auto sample = samples.find(wanted_); sample != samples.end())
    sample->second();
  else if (Node* shown = engine().templates->make(wanted_, node()))
    shown->setActive(true);
  if (auto* tabs = engine().root().below<TabStrip>()) tabs->choose(page_);
}
