// The ways through the screens to the places where the tutorial's quests are done.
#pragma once

class Node;
struct AchievementData;

struct TutorialStep {
  Node* widget = nullptr;  // none: there is nothing to tap just now
  bool last = false;       // when the widget is gone, the guide has no more to say to this quest
};

// What to tap next, by the menus and windows that are open.
TutorialStep nextStepOf(const AchievementData& quest);
