// Shared by the screens of the challenges: the way into a fight, and how texts are written.
#pragma once

#include <functional>
#include <string>

#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "player/account/Quota.h"
#include "records/RewardData.h"

// Returns false without a toast while a challenge is about to begin, and with a toast while one is running.
bool mayBeginChallengeOrToast();
// Runs the action as soon as the hero is back: the menu can be opened while he still returns from a
// challenge.
void onceBack(std::function<void()> action);
// Takes an entry and starts the fight, or does neither. `id` is the dungeon, the devil or the raid.
void enterChallenge(BattleContentsType mode, int32 battleId, int32 id = 1);

// Makes buttons that take an entry dim if none is left. A tap still says why.
void showEntrances(std::initializer_list<Button*> buttons, bool open);

// Returns what is left, and in grey when it is refilled.
std::string quotaLine(const Quota& quota);
// Returns "x1,500", "x1.05", or larger units from a million on.
std::string timesText(double amount);
// Returns the guild in gold, to be written before a player's name, or an empty text without a guild.
std::string guildTag(std::string_view guild);
std::string nameWithGuild(std::string_view guild, std::string_view name);
// Returns "[Silver] Rank 12", or an empty text beyond the last league.
std::string leagueText(int32 stage);

// Shows a reward with its picture, name and amount.
class RewardLine : public View {
 public:
  void show(const RewardData& reward);
  void showKind(const RewardData& reward);  // without the amount

 private:
  PARTS((Image, icon, "Icon"), (Label, name, "Name"), (Label, count, "Count"))
};

// Shows a boss on a screen.
class BossFrame : public Component {
 public:
  // Shows a template of world/bosses.xml, or nothing if there is no such template.
  void show(const std::string& figure);

 private:
  std::string figure_;
};
