// Checks a screen for faults that a critical player would notice:
//
//   for (const std::string& fault : faultsOf(script.await("MailPopup"))) ...
//
// It finds texts that are cut off or too small to read, aliases that are shown instead of their text, and
// buttons that can't be reached or do nothing.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/Node.h"

class TouchArea;

std::vector<std::string> faultsOf(Node& screen);

// Returns a point on the canvas where a finger reaches the widget, or nothing if it is covered or not
// visible.
std::optional<Vec2> placeToTouch(const TouchArea& widget);
