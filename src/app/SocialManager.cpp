#include "app/SocialManager.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>

#include "app/AdMobManager.h"
#include "app/Application.h"
#include "app/DataGame.h"
#include "app/FirebaseCrashInit.h"
#include "app/Popup.h"
#include "app/SaveFile.h"
#include "base/Files.h"
#include "base/NumberText.h"

namespace {
std::filesystem::path platform(const char* file) {
  std::filesystem::path folder = Application::settings().data / "platform";
  makePrivateFolder(folder);
  return folder / file;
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
  constexpr double savePeriod = 5;  // seconds: during a fight, the battle power changes all the time
  if (IsInitialized) {
    if (engine().time.realNow - savedAt_ >= savePeriod) save();
  } else if (FirebaseCrashInit::Instance->IsInitialized && AdMobManager::Instance->IsInitialized) {
    SignInPlatform({});
    IsInitialized = true;
  }
}

void SocialManager::SignInPlatform(Answer after) {
  if (!signedIn_) {
    signedIn_ = !Application::refuses("signin");
    logInfo("sign-in {}", signedIn_ ? "success" : "failed");
    if (signedIn_) {
      load();
      OnSignIn();
    }
  }
  answer(after, signedIn_);
}

void SocialManager::load() {
  const auto saved = nlohmann::json::parse(readFile(platform("results.json")).value_or("{}"), nullptr, false);
  try {
    saved.get_to(results_);
  } catch (const nlohmann::json::exception&) {
    results_.clear();  // nothing is lost: Player reports all results again
  }
}
void SocialManager::save() {
  savedAt_ = engine().time.realNow;
  if (!std::exchange(hasNewResults_, false)) return;
  if (!writeFile(platform("results.json"), nlohmann::json(results_).dump(1)))
    logWarning("the player's results can't be saved");
}

void SocialManager::report(const char* what, const std::string& id, double value, const Answer& after) {
  if (id.empty() || !signedIn_ || Application::refuses("leaderboards")) return answer(after, false);
  const auto [best, isFirst] = results_[what].try_emplace(id, value);
  if (isFirst || best->second < value) {
    best->second = value;
    hasNewResults_ = true;
  }
  answer(after, true);
}
void SocialManager::SetPlatformLeaderBoard(const std::string& id, int64 value, Answer after) {
  report("boards", id, static_cast<double>(value), after);
}
void SocialManager::SetPlatformAchievement(const std::string& id, float progress, Answer after) {
  report("achievements", id, progress, after);
}

void SocialManager::ShowPlatformLeaderBoard() {
  SignInPlatform([this](bool success) {
    if (!success) return;
    auto best = [&](const char* id) {
      const auto& boards = results_["boards"];
      return boards.contains(id) ? ToMoneyString(boards.at(id)) : "-";
    };
    Popup::ShowOKCancel(
        {.title = GetText("UI_TEXT_PLATFORM_BOARDS"),
         .content = GetText("UI_TEXT_PLATFORM_BOARDS_LIST", best(GooglePlayIds::LB_MAX_STAGE),
                            best(GooglePlayIds::LB_BATTLE_POWER), best(GooglePlayIds::LB_HERO_LEVEL))});
  });
}
void SocialManager::ShowPlatformAchievement() {
  SignInPlatform([this](bool success) {
    if (!success) return;
    Popup::ShowOKCancel(
        {.title = GetText("UI_TEXT_PLATFORM_ACHIEVEMENTS"),
         .content = GetText("UI_TEXT_PLATFORM_ACHIEVEMENTS_COUNT", results_["achievements"].size())});
  });
}

void SocialManager::SaveDataIntoPlatformCloud(Call success, Call fail) {
  bool saved = signedIn_ && !Application::refuses("cloud") &&
               writeFile(platform("SaveData.bin"), DataGame::Instance->SaveFileToString());
  logInfo("cloud save: {}", saved ? "success" : "failed");
  if (auto& call = saved ? success : fail) call();
}

std::string SocialManager::cloudCopy() const {
  const bool isThere = signedIn_ && !Application::refuses("cloud");
  return isThere ? readFile(platform("SaveData.bin")).value_or("") : "";
}

bool SocialManager::HasOtherHeroInCloud() const {
  const auto copy = readSaveText(cloudCopy());
  const std::string& present = DataGame::Instance->clientStoredData.Guid;
  return copy && !copy->Guid.empty() && !present.empty() && copy->Guid != present;
}

void SocialManager::LoadDataFromPlatformCloud(Call success, Call fail) {
  bool loaded = DataGame::Instance->StringToSaveFile(cloudCopy());
  logInfo("cloud load: {}", loaded ? "success" : "failed");
  if (auto& call = loaded ? success : fail) call();
}
