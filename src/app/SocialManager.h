// Sign-in, leaderboards, achievements and the copy of the save file in the cloud. On this machine the
// platform is a folder beside the player's data.
#pragma once

#include <functional>
#include <map>
#include <string>

#include "app/SingletonObject.h"

// What the platform calls them.
namespace GooglePlayIds {
inline constexpr const char* LB_MAX_STAGE = "max_stage";
inline constexpr const char* LB_BATTLE_POWER = "battle_power";
inline constexpr const char* LB_HERO_LEVEL = "hero_level";
// The achievement that belongs to a title's; empty when it has none.
std::string TryGetAchievement(int32 title);
}  // namespace GooglePlayIds

class SocialManager : public SingletonObject<SocialManager> {
 public:
  using Answer = std::function<void(bool success)>;
  using Call = std::function<void()>;

  // Whoever knows the player's results reports all of them now.
  inline static Event<> OnSignIn;

  bool IsSignIn() const { return signedIn_; }
  void SignInPlatform(Answer after);

  void SetPlatformLeaderBoard(const std::string& id, int64 value, Answer after = {});
  void SetPlatformAchievement(const std::string& id, float progress, Answer after = {});
  void ShowPlatformLeaderBoard();
  void ShowPlatformAchievement();

  void SaveDataIntoPlatformCloud(Call success, Call fail);
  // The saved settings change only when the copy has an account key.
  void LoadDataFromPlatformCloud(Call success, Call fail);
  bool HasOtherHeroInCloud() const;

  void Init() override {}
  void Release() override { save(); }
  void frame() override;

 private:
  void report(const char* what, const std::string& id, double value, const Answer& after);
  void load();
  void save();
  std::string cloudCopy() const;  // empty when there is none

  bool signedIn_ = false;
  std::map<std::string, std::map<std::string, double>> results_;  // the best, of boards and achievements
  bool hasNewResults_ = false;
  double savedAt_ = 0;
};
