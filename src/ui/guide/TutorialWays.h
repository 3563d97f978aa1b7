// Finds the way through the screens to the places where the tutorial's quests are done.
#pragma once

class Node;
struct AchievementData;

// Whether the guide can stay hidden, because the player knows the way by now or has already opened the right
// window.
bool needsNoGuide(const AchievementData& quest);

// Returns the widget to tap next, depending on the open menus and windows, or null if there is none now.
Node* nextStepOf(const AchievementData& quest);

// What to tap next to go from the league to the hunt. Null while the hero hunts.
Node* nextStepToHunt();

// What to tap next to spend the hero's points or gold. Null on the page for it, and when there is nothing to
// spend.
Node* nextStepToGrowth();
