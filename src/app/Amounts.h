// Writes large numbers in the groups of the player's language.
#pragma once

#include <string>

#include "base/NumberText.h"

// For damage and battle power: only the two highest units.
std::string ToDamageString(double value);
// For currencies and amounts of things: all digits below a hundred million, units above that.
std::string amountText(double value);
