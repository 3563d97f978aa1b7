// Finds the way through the screens to the places where the guide's quests are done. GrowthWays.h has the way
// after a defeat.
#pragma once

#include "records/GameEnums.h"

class Node;
struct AchievementData;

// Return the id of the first and of the last of the guide's quests for this task, or 0 if there is none.
int32 firstQuestFor(TutorialQuestType task);
int32 lastQuestFor(TutorialQuestType task);

// Whether the guide can stay hidden, because the player has completed enough quests of this type to know the
// way.
bool needsNoGuide(const AchievementData& quest);

// Whether the quest only goes on after victories in the league: it asks for a stage, or for a mastery while
// the player has no points for masteries.
bool needsStages(const AchievementData& quest);

// Returns the widget to tap next, depending on the open menus and windows, or null if there is none now.
Node* nextStepOf(const AchievementData& quest);

// Whether the quest asks for levels, and the player can't pay for the next one.
bool lacksGoldOrPoints(const AchievementData& quest);

// Returns the button that starts the next fight for a rank in the league, or the tab for such fights if the
// player has chosen easy ones. Returns null if the fights start by themselves.
Node* nextStepToFight();

// Returns the widget to tap next to go from the league to the hunt. Returns null if there is none, for
// example because the hero isn't in the league.
Node* nextStepToHunt();

// Whether the player still has quests for critical hits. Until then, the guide leaves out some of what makes
// a hero stronger, because players would progress faster than planned.
bool isInFirstLeagues();

// Returns the button that claims all rewards of the open window, or the window's exit if none is left.
// Returns null if no window with rewards is open.
Node* nextStepToClaim();
// Leads to rewards, for example through the button "Quests" of the main screen, or "Territory" with its
// taxes. Returns null if none can be claimed.
Node* nextStepToRewards();

// In the territory, returns the widget to tap next to collect the taxes, or null if none are due.
Node* nextStepToTaxes();
