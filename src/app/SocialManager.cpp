#include "app/SocialManager.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>

#include "app/AdMobManager.h"
#include "app/Application.h"
#include "app/DataGame.h"
#include "app/FirebaseCrashInit.h"
#include "app/Popup.h"
#include "base/Files.h"
#include "base/NumberText.h"

namespace {
std::filesystem::path platform(const char* file) {
  std::filesystem::path folder = Application::settings().data / "platform";
  makePrivateFolder(folder);
  return folder / file;
}
nlohmann::json results() {
  auto text = readFile(platform("results.json"));
  nlohmann::json all = nlohmann::json::parse(text.value_or("{}"), nullptr, false);
  return all.is_object() ? all : nlohmann::json::object();
}
void answer(const SocialManager::Answer& after, bool success) {
  if (after) after(success);
}
}  // namespace

std::string GooglePlayIds::TryGetAchievement(int32 title) {
  constexpr int32 first = 40011, last = 47014;
  return title >= first && title <= last ? fmt::format("title_{}", title) : "";
}

void SocialManager::frame() {
  if (IsInitialized || !FirebaseCrashInit::Instance->IsInitialized || !AdMobManager::Instance->IsInitialized)
    return;
  SignInPlatform({});
  IsInitialized = true;
}

void SocialManager::SignInPlatform(Answer after) {
  if (!signedIn_) {
    signedIn_ = !Application::refuses("signin");
    logInfo("sign-in {}", signedIn_ ? "success" : "failed");
    if (signedIn_) OnSignIn();
  }
  answer(after, signedIn_);
}

void SocialManager::report(const char* what, const std::string& id, double value, const Answer& after) {
  if (id.empty() || !signedIn_ || Application::refuses("leaderboards")) return answer(after, false);
  nlohmann::json all = results();
  nlohmann::json& best = all[what][id];
  if (!best.is_number() || best.get<double>() < value) best = value;
  bool reported = writeFile(platform("results.json"), all.dump(1));
  if (!reported) logWarning("{} {} can't be reported", what, id);
  answer(after, reported);
}
void SocialManager::SetPlatformLeaderBoard(const std::string& id, int64 value, Answer after) {
  report("boards", id, static_cast<double>(value), after);
}
void SocialManager::SetPlatformAchievement(const std::string& id, float progress, Answer after) {
  report("achievements", id, progress, after);
}

void SocialManager::ShowPlatformLeaderBoard() {
  SignInPlatform([](bool success) {
    if (!success) return;
    nlohmann::json boards = results()["boards"];
    auto best = [&](const char* id) {
      return boards.is_object() && boards.contains(id) ? ToMoneyString(boards[id].get<double>()) : "-";
    };
    Popup::ShowOKCancel(
        {.title = GetText("UI_TEXT_PLATFORM_BOARDS"),
         .content = GetText("UI_TEXT_PLATFORM_BOARDS_LIST", best(GooglePlayIds::LB_MAX_STAGE),
                            best(GooglePlayIds::LB_BATTLE_POWER), best(GooglePlayIds::LB_HERO_LEVEL))});
  });
}
void SocialManager::ShowPlatformAchievement() {
  SignInPlatform([](bool success) {
    if (!success) return;
    Popup::ShowOKCancel(
        {.title = GetText("UI_TEXT_PLATFORM_ACHIEVEMENTS"),
         .content = GetText("UI_TEXT_PLATFORM_ACHIEVEMENTS_COUNT", results()["achievements"].size())});
  });
}

void SocialManager::SaveDataIntoPlatformCloud(Call success, Call fail) {
  bool saved = signedIn_ && !Application::refuses("cloud") &&
               writeFile(platform("SaveData.bin"), DataGame::Instance->SaveFileToString());
  logInfo("cloud save: {}", saved ? "success" : "failed");
  if (auto& call = saved ? success : fail) call();
}

void SocialManager::LoadDataFromPlatformCloud(Call success, Call fail) {
  std::string text;
  if (signedIn_ && !Application::refuses("cloud")) text = readFile(platform("SaveData.bin")).value_or("");
  bool loaded = !text.empty() && DataGame::Instance->StringToSaveFile(text);
  logInfo("cloud load: {}", loaded ? "success" : "failed");
  if (auto& call = loaded ? success : fail) call();
}
