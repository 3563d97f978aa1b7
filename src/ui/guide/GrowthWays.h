// Finds out how a hero can get stronger after a defeat or a night.
#pragma once

#include <optional>
#include <set>

#include "ui/main/UIMainMenu.h"

// One round through everything that makes the hero stronger.
class GrowthRound {
 public:
  // Returns the widget to tap next to make the hero stronger with all that the player can claim or spend now,
  // such as rewards, diamonds, points, gold and titles. At the end, returns the exit of the hero's menu or of
  // a window that covers it. Returns null if the next widget isn't on the screen now, and nothing if nothing
  // is left to do. With `onlyDrawn`, only leads to the pages for what the player has drawn.
  std::optional<Node*> nextStep(bool onlyDrawn = false);
  // Leads to points, gold, rewards and summons again, and to the pages for which there was no time before the
  // hunt.
  void goOnAfterHunt();

 private:
  void noteOpenPage();
  bool isDue(MainSubMenuType page) const;

  // At the end, the player spends the diamonds on summons, and then only uses what they have drawn.
  enum class Part { Everything, Summons, Drawn } part_ = Part::Everything;
  // The pages of the hero's menu that were open. The hand doesn't lead back to them, because the hunt brings
  // a little more for each of them all the time.
  std::set<MainSubMenuType> seen_;
  MainSubMenuType lastPage_ = MainSubMenuType::NONE;
  double leavesAt_ = 0;  // the last page, so that there is time for the others
};

// Returns the widget to tap next on the open page of the hero's menu, or null if nothing is possible there.
Node* nextStepOnOpenPage();
