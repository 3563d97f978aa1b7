#include <SDL_mixer.h>

#include "app/LocalNotification.h"
#include "app/SocialManager.h"
#include "engine/widgets/TextInput.h"
#include "net/NetworkManager.h"
#include "player/PlayerAccess.h"
#include "support/Shopper.h"
#include "ui/settings/SettingPopup.h"
#include "workshop/StateCopies.h"

namespace {

ClientStoredData& stored() { return DataGame::Instance->clientStoredData; }
const std::string& typed(RunningGame& game) { return game->await("inputField").get<TextInput>()->text(); }

// Taps twice in one frame, before any answer can arrive.
void tapTwice(RunningGame& game, std::string_view button) {
  for (int tap = 0; tap < 2; ++tap) game->await(button).get<Button>()->click();
}

void saveToCloud(RunningGame& game) {
  store().SetUserAgreement();
  game->play("tap btnSetting; tap saveId");
  ASSERT_EQ(game->text("BG/Content"), GetText("TEXT_CLOUD_SAVE_SUCCESS"));
  game->tap("BG/OK");
}

}  // namespace

TEST(Settings, holdFromOneStartToTheNext) {
  RunningGame game("--address otherGames=https://games.example");
  game.arrive();
  game->play(
      "tap btnSetting; drag bgm/Handle -400 0; drag soundFx/Handle 400 0; tap battleEffect/Switch; tap "
      "pushAlarm/Switch");
  EXPECT_TRUE(game->find("bgm/iconOff"));
  EXPECT_TRUE(game->find("ourGames"));
  for (const char* hidden : {"goToSns", "contactUs", "deleteCharacter"})
    EXPECT_FALSE(game->find(hidden)) << hidden;

  game->play("tap country; tap CountryFrame#3; back; tap country");
  EXPECT_NE(account().CountryCode, "JP") << "only the button chooses";
  game->play("tap btnSelect; tap language; tap KOREAN; tap ChangeLanguage/confirmBtn");
  EXPECT_TRUE(game->ended());
  const std::string saved = readFile(game.folder / "save.json").value();
  EXPECT_NE(saved.find("\"Language\": 0,"), saved.npos);

  game.restart();
  game.arrive();
  EXPECT_EQ(stored().BGMVolume, 0);
  EXPECT_EQ(stored().SFXVolume, 1);
  EXPECT_EQ(Mix_VolumeMusic(-1), 0) << "the music stays off";
  EXPECT_GT(Mix_Volume(0, -1), 0) << "but not the sounds";
  EXPECT_FALSE(stored().ReservedBoolValues[Reserved::BattleEffects]);
  EXPECT_TRUE(stored().ReservedBoolValues[Reserved::SkillEffects]);
  EXPECT_EQ(account().CountryCode, "JP");
  EXPECT_TRUE(LocalNotification::scheduled().empty());

  // A switch is kept even if nothing else is saved after it.
  game->play("tap btnSetting; tap skillEffect/Switch");
  game.restart();
  game.arrive();
  EXPECT_FALSE(stored().ReservedBoolValues[Reserved::SkillEffects]);
}

TEST(Settings, aNewPlayerChoosesHisLanguageInThePrologue) {
  RunningGame game;
  game->reachScene("Prologue");
  game->play("tap btnLanguage; tap GERMAN; tap SelectLanguage/confirmBtn; wait 0.1");
  EXPECT_FALSE(game->find("btnLanguage"));
  EXPECT_TRUE(game->comes([&] { return game->scene() == "Main"; })) << "the story ends without a tap";
  game.arrive();
  settle(game);
  EXPECT_EQ(servedCopy(game->server(), player().UserNo()).UserProp->LanguageCode,
            static_cast<uint8>(Language::GERMAN))
      << "others see it in the chat";
  game->tap("btnSetting");
  EXPECT_EQ(game->text("SettingPopup/Title"), "Optionen");
  game->play("tap country; tap CountryFrame#6");
  EXPECT_EQ(game->text("SelectCountryPopup/Title"), "Flagge: Deutschland");
}

TEST(Settings, couponsAndNamesAreSentOnceAndPaidAsShown) {
  RunningGame game;
  game.arrive();
  game->play("tap btnSetting; tap coupon; type inputField LASTYEAR; enter");
  ASSERT_TRUE(game->comes([&] { return typed(game).empty(); }));
  const int64 before = account().Diamond;
  game->type("inputField", "WELCOME");
  tapTwice(game, "CouponPopup/confirmBtn");
  ASSERT_TRUE(game->comes([&] { return typed(game).empty(); }));
  EXPECT_TRUE(game->comes([&] { return account().Diamond == before + 1000; })) << "out of its letter";
  game.arrive();

  const int64 price = tables().ruleInt("CHANGE_NICKNAME_COST");
  game->give("DIAMOND", static_cast<double>(price * 10));
  int64 left = account().Diamond;
  game->tap("btnPartyInfo");
  for (const std::string name : {"Zoë_Łuk", "보른기사", "ゆうしゃカー", "沃恩騎士", "<b>A"}) {
    game->tap("btnUserNameModification");
    game->type("inputField", name + " ");
    EXPECT_EQ(typed(game), name) << "no spaces are lost after the player has paid";
    tapTwice(game, "ChangeUserName/confirmBtn");
    ASSERT_TRUE(game->comes([&] {
      return !game->find("ChangeUserName") && !NetworkManager::Instance->IsWaiting();
    })) << name;
    EXPECT_EQ(store().UserName(), name);
    EXPECT_EQ(account().Diamond, left) << "the first is free, each other is paid once";
    left -= price;
  }
  game->play("tap btnUserNameModification; type inputField x; enter");
  ASSERT_TRUE(game->comes([&] { return typed(game).empty(); }));
  EXPECT_EQ(account().Diamond, left + price) << "a refusal costs nothing";
}

TEST(CloudCopy, needsConsentAndBringsTheAccountBack) {
  RunningGame game;
  game.arrive();
  const auto copy = game.folder / "platform/SaveData.bin";
  const int64 user = player().UserNo();
  const std::string key = stored().Guid;
  game->play("tap btnSetting; tap saveId; tap toggleAgreement; tap UserAgreement/confirmBtn");
  EXPECT_FALSE(account().UserAgreement);
  game->play("tap togglePrivacy; tap UserAgreement/confirmBtn");
  EXPECT_FALSE(std::filesystem::exists(copy));
  game->play("tap saveId; tap BG/OK");
  const std::string whole = readFile(copy).value();

  writeFile(copy, whole.substr(0, whole.size() / 2));
  game->tap("loadId");
  EXPECT_EQ(game->text("BG/Content"), GetText("TEXT_CLOUD_LOAD_FAIL"));
  EXPECT_EQ(stored().Guid, key);
  writeFile(copy, whole);

  stored().Guid.clear();
  DataGame::Instance->SaveClientStoredData();
  game.restart();
  game.arrive();
  ASSERT_NE(player().UserNo(), user);
  game->play("tap btnSetting; tap loadId");
  EXPECT_NE(game->text("BG/Content").find("Knight"), std::string::npos) << "he would make way";
  game->tap("BG/Cancel");
  EXPECT_NE(stored().Guid, key) << "the present hero stays until his player agrees";
  game->play("tap loadId; tap BG/OK; back");
  EXPECT_TRUE(game->ended()) << "there is no way around the restart";
  game.restart();
  game.arrive();
  EXPECT_EQ(player().UserNo(), user);
}

TEST(CloudCopy, waitsForASignInThatComesLater) {
  RunningGame game("--refuse signin");
  game.arrive();
  game->play("tap btnSetting; tap loadId");
  EXPECT_EQ(game->text("BG/Content"), GetText("TEXT_TRY_LOAD_AFTER_LOGIN"));
  game->play("tap BG/OK; wait 1");
  EXPECT_FALSE(game->find("BG/Content")) << "a failed sign-in shows nothing";

  const_cast<Settings&>(Application::settings()).refuse.clear();
  SocialManager::Instance->SignInPlatform({});
  EXPECT_EQ(game->text("BG/Content"), GetText("TEXT_CLOUD_LOAD_FAIL"))
      << "it was tried, and there is no copy";
}

TEST(CreateUserName, makesAnAccountOrBringsOneBack) {
  RunningGame game;
  game.arrive();
  const int64 first = player().UserNo();
  saveToCloud(game);

  // If the server doesn't know the account key, the game is connected, but has no account.
  const auto beginWithoutAccount = [&] {
    stored().Guid = "00000000-0000-0000-0000-000000000000";
    DataGame::Instance->SaveClientStoredData();
    game.restart();
    game->await("BG/Content");
    stored().Guid.clear();
    PopupManager::Instance->ShowPopup<StackPopup>("CreateUserName", true, PopupManager::CanvasType::Top);
  };
  beginWithoutAccount();
  game->await("inputField").get<TextInput>()->setText("Maren");
  game->await("CreateUserName/confirmBtn").get<Button>()->click();
  game->logIn();
  EXPECT_EQ(store().UserName(), "Maren");
  EXPECT_NE(player().UserNo(), first);

  beginWithoutAccount();
  game->await("recoverBtn").get<Button>()->click();
  game->logIn();
  EXPECT_EQ(player().UserNo(), first);
}

TEST(CloudCopy, bringsNoDeletedAccountBack) {
  RunningGame game;
  game.arrive();
  const int64 user = player().UserNo();
  saveToCloud(game);
  PopupManager::Instance->GetPopup<SettingPopup>("SettingPopup")->DeleteCharacter();
  game->tap("BG/OK");
  ASSERT_TRUE(game->comes([] { return stored().Guid.empty(); }));
  game->play("back");
  EXPECT_TRUE(game->ended());

  game.restart();
  game.arrive();
  EXPECT_NE(player().UserNo(), user);
  game->play("tap btnSetting; tap loadId");
  EXPECT_EQ(game->text("BG/Content"), GetText("TEXT_CLOUD_LOAD_FAIL"));
}

TEST(CloudCopy, isResetByATestersTenthTap) {
  RunningGame game("--test-mode");
  game.arrive();
  game->tap("btnSetting");
  for (int tap = 1; tap < 10; ++tap) game->tap("resetBtn");
  EXPECT_FALSE(stored().Guid.empty());
  game->tap("resetBtn");
  EXPECT_TRUE(stored().Guid.empty());
  EXPECT_EQ(readFile(game.folder / "platform/SaveData.bin"), readFile(game.folder / "save.json"));
}
