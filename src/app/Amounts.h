// Large numbers as the player's language groups them.
#pragma once

#include <string>

#include "base/NumberText.h"

// Damage, battle power: the two highest units.
std::string ToDamageString(double value);
// Currencies and amounts of things: all digits below a hundred million, units from there on.
std::string amountText(double value);
