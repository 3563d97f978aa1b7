// Functions and views that the screens of the challenges share: for starting a fight, for texts, and for
// showing rewards and bosses.
#pragma once

#include <functional>
#include <string>

#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "player/account/Quota.h"
#include "records/RewardData.h"
#include "ui/shared/ShowUsable.h"

// Returns whether the player can start a challenge now. If another challenge is running or about to begin, a
// toast says so.
bool mayBeginChallengeOrToast();
// Runs the action now, or as soon as the hero has returned from the last challenge. Closing the challenge
// menu before that cancels the action.
void onceBack(std::function<void()> action);
// Takes an entry and starts the fight, or does neither. `id` is the dungeon, the devil or the raid.
void enterChallenge(BattleContentsType mode, int32 battleId, int32 id = 1);

// Returns the number of entries left, and in grey the time of the next refill.
std::string quotaLine(const Quota& quota);
// Returns the guild's name in gold, to be written before a player's name, or an empty text without a guild.
std::string guildTag(std::string_view guild);
std::string nameWithGuild(std::string_view guild, std::string_view name);
// Returns "[Silver] Rank 12", or an empty text beyond the last league.
std::string leagueText(int32 stage);

// Shows a reward with its picture, name and amount: "x1,500", and from a million on "x1B 234A".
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
