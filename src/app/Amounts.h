// Turns large numbers into short texts: with Korean units in Korean, and with letters as units in all other
// languages.
#pragma once

#include <string>

#include "base/NumberText.h"

// Returns the text for damage or battle power, with only the two highest units: 1234567 is "1B 234A".
std::string ToDamageString(double value);
// Returns the text for currencies and amounts of things. It has all digits below a hundred million, and units
// above that.
std::string amountText(double value);
