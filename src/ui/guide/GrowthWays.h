// Finds out how a hero can get stronger after a defeat or a night.
#pragma once

class Node;

// Returns the widget to tap next to make the hero stronger with all that the player can claim or spend now,
// such as rewards, diamonds, points, gold and titles. If nothing is left to do, returns the exit of the
// hero's menu or of a window that covers it, or null if both are closed.
Node* nextStepToGrowth();
