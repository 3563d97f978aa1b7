// Signs the player in, and keeps leaderboards, achievements and a copy of the save file in the cloud. On
// phones, the platform offers this. Here, the folder `platform` in the game's data folder replaces it.
#pragma once

#include <functional>
#include <map>
#include <string>

#include "app/SingletonObject.h"

// The platform's names for leaderboards and achievements.
namespace GooglePlayIds {
inline constexpr const char* LB_MAX_STAGE = "max_stage";
inline constexpr const char* LB_BATTLE_POWER = "battle_power";
inline constexpr const char* LB_HERO_LEVEL = "hero_level";
// Returns the platform's achievement for a title, or an empty text.
std::string TryGetAchievement(int32 title);
}  // namespace GooglePlayIds

class SocialManager : public SingletonObject<SocialManager> {
 public:
  using Answer = std::function<void(bool success)>;
  using Call = std::function<void()>;

  // Raised after signing in. The class Player then reports all results.
  inline static Event<> OnSignIn;

  bool IsSignIn() const { return signedIn_; }
  void SignInPlatform(Answer after);

  void SetPlatformLeaderBoard(const std::string& id, int64 value, Answer after = {});
  void SetPlatformAchievement(const std::string& id, float progress, Answer after = {});
  void ShowPlatformLeaderBoard();
  void ShowPlatformAchievement();

  void SaveDataIntoPlatformCloud(Call success, Call fail);
  // Loads the copy of the save file from the cloud. If that fails, the settings on this device don't change.
  void LoadDataFromPlatformCloud(Call success, Call fail);
  bool HasOtherHeroInCloud() const;

  void Init() override {}
  void Release() override { save(); }
  void frame() override;

 private:
  void report(const char* what, const std::string& id, double value, const Answer& after);
  void load();
  void save();
  std::string cloudCopy() const;  // returns an empty text if there is none

  bool signedIn_ = false;
  // The best results, by leaderboard or achievement.
  std::map<std::string, std::map<std::string, double>> results_;
  bool hasNewResults_ = false;
  double savedAt_ = 0;
};
