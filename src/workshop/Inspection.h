// Looks at a screen as a picky player would:
//
//   for (const std::string& fault : faultsOf(script.await("MailPopup"))) ...
//
// It finds text that is cut or too small to read, an alias in place of its text, and buttons that no finger
// reaches or nobody answers.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/Node.h"

class TouchArea;

std::vector<std::string> faultsOf(Node& screen);

// A place on the canvas where a finger gets to the widget; nothing when it is covered or out of sight.
std::optional<Vec2> placeToTouch(const TouchArea& widget);
