// Finds the way through the screens to the places where the tutorial's quests are done.
#pragma once

class Node;
struct AchievementData;

// Whether the guide can stay hidden, because the player has completed enough quests of this type to know the
// way.
bool needsNoGuide(const AchievementData& quest);

// Returns the widget to tap next, depending on the open menus and windows, or null if there is none now.
Node* nextStepOf(const AchievementData& quest);

// Returns the widget to tap next to go from the league to the hunt, or null if the hero isn't in the league.
Node* nextStepToHunt();

// Returns the widget to tap next to spend the hero's points or gold. Returns null if the page for it is open,
// or if there is nothing to spend.
Node* nextStepToGrowth();
