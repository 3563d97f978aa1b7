// What the screens of the challenges share: the one way into a fight, and how their things are written.
#pragma once

#include <functional>
#include <string>

#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "player/account/Quota.h"
#include "records/RewardData.h"

// False in silence while a challenge is about to begin, and with a toast while one is being fought.
bool mayBeginChallenge();
// The menu opens while the hero is still on his way back from a challenge. What is chosen there meanwhile
// happens as soon as he is back.
void onceBack(std::function<void()> action);
// Takes an entry and begins the fight, or does neither. `id` is the dungeon, the devil or the raid.
void enterChallenge(BattleContentsType mode, int32 battleId, int32 id = 1);

// Buttons that take an entry are dim when there is none left. A tap still says so.
void showEntrances(std::initializer_list<Button*> buttons, bool open);

// What is left, and in grey when it is refilled.
std::string quotaLine(const Quota& quota);
// "x1,500", "x1.05", and in units from a million on.
std::string timesText(double amount);
// The guild in gold, as it stands before a player's name; empty for who has none.
std::string guildTag(std::string_view guild);
std::string nameWithGuild(std::string_view guild, std::string_view name);
// "[Silver] Rank 12"; empty beyond the last league.
std::string leagueText(int32 stage);

// A reward with its picture, name and amount.
class RewardLine : public View {
 public:
  void show(const RewardData& reward);
  void showKind(const RewardData& reward);  // without its amount

 private:
  PARTS((Image, icon, "Icon"), (Label, name, "Name"), (Label, count, "Count"))
};

// Where a boss stands on a screen.
class BossFrame : public Component {
 public:
  // A template of world/bosses.xml; nobody is shown when there is no such one.
  void show(const std::string& figure);

 private:
  std::string figure_;
};
