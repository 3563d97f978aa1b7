// Finds out how a hero can get stronger after a defeat or a night.
#pragma once

#include <optional>

class Node;

// Returns the widget to tap next to make the hero stronger with all that the player can claim or spend now,
// such as rewards, diamonds, points, gold and titles. At the end, returns the exit of the hero's menu or of a
// window that covers it. Returns null if the next widget isn't on the screen now, and nothing if nothing is
// left to do. With `onlyDrawn`, the player only wears and enhances the pieces and skills that they have
// drawn.
std::optional<Node*> nextStepToGrowth(bool onlyDrawn = false);

// Returns the widget to tap next on the open page of the hero's menu, or null if nothing is possible there.
Node* nextStepOnOpenPage();
