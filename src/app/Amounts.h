// Writes large numbers in the groups of the player's language.
#pragma once

#include <string>

#include "base/NumberText.h"

// Returns the text for damage or battle power, with only the two highest units.
std::string ToDamageString(double value);
// Returns the text for currencies and amounts of things. It has all digits below a hundred million, and units
// above that.
std::string amountText(double value);
