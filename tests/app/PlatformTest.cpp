#include <SDL.h>
#include <gtest/gtest.h>

#include "app/AdMobManager.h"
#include "app/DataGame.h"
#include "app/FirebaseCrashInit.h"
#include "app/LocalNotification.h"
#include "app/ObjectPool.h"
#include "app/Popup.h"
#include "app/ResourceManager.h"
#include "app/SceneUtil.h"
#include "app/SocialManager.h"
#include "app/StopWatch.h"
#include "engine/widgets/Button.h"
#include "engine/window/Window.h"
#include "support/SmallGame.h"

namespace {

struct PlatformGame : SmallGame {
  explicit PlatformGame(const std::string& refuse = {})
      : SmallGame(
            R"(<template name="SceneFade" is="box" size="1080,1920"/><template name="Next"/><template name="Other"/>
          <template name="RewardedAd" is="Ad" class="RewardedAd"/><template name="InterstitialAd" is="Ad" class="InterstitialAd"/>
          <template name="Ad"><button name="btnExit"/><text name="countdown"/>
            <bar name="progress"/><group name="show"/><group name="gift"/></template>)",
            {.refuse = refuse}) {
    add<DataGame>();
    add<FirebaseCrashInit>();
    add<AdMobManager>();
    add<SocialManager>();
    add<FaceBookInit>();
    add<LocalNotification>();
    add<PopupManager>();
    add<Popup>();
    add<SceneFadeController>();
    frames(2);
  }
  Node* ad() { return PopupManager::Instance->canvas(PopupManager::CanvasType::Top).child("RewardedAd"); }
};

TEST(Platform, becomesReadyWithAndWithoutServices) {
  for (const char* refuse : {"", "analytics,ads,signin,cloud"}) {
    PlatformGame game(refuse);
    EXPECT_TRUE(FaceBookInit::Instance->IsInitialized);
    EXPECT_EQ(SocialManager::Instance->IsSignIn(), *refuse == 0);
  }
}

TEST(Platform, reportsACrashUnlessItMayNot) {
  for (std::string refuse : {"", "analytics"}) {
    PlatformGame game(refuse);
    EXPECT_DEATH(std::abort(), "");
    EXPECT_EQ(readFile(Application::settings().data / "crash.log").value_or("").starts_with("SIGABRT"),
              refuse.empty());
  }
}

TEST(Platform, rewardsWhoeverWatchesAnAdToItsEnd) {
  PlatformGame game;
  int rewards = 0;
  AdMobManager::Instance->OnFinishedRewarded = [&] { ++rewards; };
  AdMobManager::Instance->ShowRewardedAd();
  game.frames(60);
  game.ad()->child("btnExit")->get<Button>()->click();
  game.frames(200);
  EXPECT_EQ(rewards, 0);

  AdMobManager::Instance->ShowRewardedAd();
  game.engine.time.scale = 0;  // adverts run in real time
  game.frames(200);
  EXPECT_EQ(rewards, 1);
  EXPECT_EQ(game.ad(), nullptr);
}

TEST(Platform, showsAnInterstitialOnlyWhenOneIsReadyAndRewardsNothing) {
  PlatformGame game;
  AdMobManager& ads = *AdMobManager::Instance;
  bool removed = true, rewarded = false;
  ads.adsRemoved = [&] { return removed; };
  ads.OnFinishedRewarded = [&] { rewarded = true; };
  auto shows = [&] {
    ads.ShowInterstital();
    const bool shown = game.engine.findShown("InterstitialAd");
    game.frames(200);
    return shown;
  };
  EXPECT_FALSE(shows());
  removed = false;
  EXPECT_TRUE(shows());
  EXPECT_TRUE(shows()) << "its end has loaded the next one";
  ads.DestroyInterstital();
  EXPECT_FALSE(shows());
  EXPECT_TRUE(shows());
  EXPECT_FALSE(rewarded);
}

TEST(Platform, saysWhenThereIsNoAd) {
  PlatformGame game("ads");
  AdMobManager::Instance->ShowRewardedAd();
  EXPECT_EQ(game.ad(), nullptr);
}

TEST(Platform, bringsTheSaveFileBackFromTheCloud) {
  PlatformGame game;
  ClientStoredData& stored = DataGame::Instance->clientStoredData;
  std::string heard;
  auto says = [&](const char* word) { return [&heard, word] { heard += word; }; };
  auto& social = *SocialManager::Instance;
  social.LoadDataFromPlatformCloud(says("ok "), says("nothing "));
  stored.Guid = "key";
  DataGame::Instance->SaveClientStoredData();
  social.SaveDataIntoPlatformCloud(says("saved "), says("fail "));
  stored.Init();
  DataGame::Instance->SaveClientStoredData();
  social.LoadDataFromPlatformCloud(says("loaded "), says("fail "));
  EXPECT_EQ(heard, "nothing saved loaded ");
  EXPECT_EQ(stored.Guid, "key");

  bool reported = true;
  social.SetPlatformLeaderBoard("", 3, [&](bool success) { reported = success; });
  EXPECT_FALSE(reported);
}

TEST(Platform, keepsTheBestOfManyResultsWithoutWritingEach) {
  PlatformGame game;
  const auto file = Application::settings().data / "platform" / "results.json";
  for (int64 power : {5, 9, 7})
    SocialManager::Instance->SetPlatformLeaderBoard(GooglePlayIds::LB_BATTLE_POWER, power);
  EXPECT_FALSE(readFile(file));
  game.frames(200);
  EXPECT_NE(readFile(file).value_or("").find("\"battle_power\": 9.0"), std::string::npos);
}

TEST(Platform, remindsAtTheNextOfItsHours) {
  PlatformGame game;  // it is 12 o'clock
  using Range = LocalNotification::TimeRange;
  DateTime now = game.clock.localTime();
  LocalNotification::SimpleNotification("", "", Range::Morning);
  LocalNotification::SimpleNotification("", "", Range::Dinner);
  LocalNotification::SimpleNotification("", "", Range::SELECT, now.addMinutes(-1));
  std::vector<double> hours;
  for (const auto& due : LocalNotification::scheduled())
    hours.push_back(std::round(due.at.secondsSince(now) / 36) / 100);
  EXPECT_EQ(hours, (std::vector<double>{18, 6, 23.98}));
  EXPECT_EQ(LocalNotification::scheduled()[2].id, 2);
}

TEST(Platform, sharesATextUnlessItMayNot) {
  SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
  ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0) << SDL_GetError();
  for (std::string refuse : {"", "sharing"}) {
    PlatformGame game(refuse);
    SDL_SetClipboardText("");
    Application::Share("Vorn", "Come and play");
    char* shared = SDL_GetClipboardText();
    EXPECT_STREQ(shared, refuse.empty() ? "Vorn\nCome and play" : "");
    SDL_free(shared);
  }
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

TEST(StopWatch, keepsWhatItHasMeasuredUntilTheLabelIsRemoved) {
  SmallGame game;
  game.add<StopWatch>();
  auto startAndStop = [&] {
    StopWatch::Start("fight");
    game.clock.step(1.5);
    return StopWatch::StopPrint("fight");
  };
  EXPECT_EQ(StopWatch::Stop("fight"), 0);
  EXPECT_EQ(startAndStop(), 1500);
  EXPECT_EQ(startAndStop(), 1500);
  StopWatch::Reset("fight");
  EXPECT_EQ(startAndStop(), 0);
  StopWatch::Remove("fight");
  EXPECT_EQ(startAndStop(), 1500);
}

TEST(Scenes, changeBehindTheFadeOneAtATime) {
  PlatformGame game;
  SceneUtil::Loading("Next", true);
  SceneUtil::Loading("Other", true);
  SceneUtil::Loading("Next", false);
  game.frames(10);
  EXPECT_NE(game.engine.scene().name, "Next");
  EXPECT_EQ(game.engine.input.hit({0, 0})->name, "SceneFade");
  game.frames(10);
  EXPECT_NE(game.engine.scene().child("Next"), nullptr);
  game.frames(20);
  EXPECT_FALSE(SceneFadeController::Instance->isTransitioning());
  EXPECT_EQ(game.engine.input.hit({0, 0}), nullptr);

  LogCapture quiet([](LogLevel, std::string_view) {});
  SceneUtil::Loading("Missing", true);
  game.engine.time.scale = 0;  // as behind the message about a broken connection
  game.frames(40);
  EXPECT_NE(game.engine.scene().child("Next"), nullptr);
  EXPECT_EQ(game.engine.input.hit({0, 0}), nullptr);
}

TEST(ResourceManager, isReadyWhenAllPicturesAre) {
  SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);  // graphics drivers keep memory, which counts as a leak
  SmallGame game;
  std::filesystem::create_directories(game.data);
  writeFile(game.data / "A.xml",
            R"(<atlas><sprite name="a" size="9"><rect width="9" height="9"/></sprite></atlas>)");
  writeFile(game.data / "B.xml", "<atlas/>");  // without pictures, so it is ready at once
  Window window(Window::Screen::Offscreen, "test", {100, 100});
  Art art(game.data, {}, window.renderer(), 1);
  game.engine.art = &art;
  auto& resources = game.add<ResourceManager>();
  resources.LoadAll();
  EXPECT_LT(resources.GetLoadingProgressAll(), 1);
  art.finish();
  EXPECT_EQ(resources.GetLoadingProgressAll(), 1);
}

}  // namespace
