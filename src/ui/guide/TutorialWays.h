// The ways through the screens to the places where the tutorial's quests are done.
#pragma once

class Node;
struct AchievementData;

// The player knows the way by now, or has found it.
bool needsNoGuide(const AchievementData& quest);

// What to tap next, by the menus and windows that are open. Null when there is nothing just now.
Node* nextStepOf(const AchievementData& quest);

// What to tap next to go from the league to the hunt. Null while the hero hunts.
Node* nextStepToHunt();

// What to tap next to spend the hero's points or gold. Null on the page for it, and when there is nothing to
// spend.
Node* nextStepToGrowth();
