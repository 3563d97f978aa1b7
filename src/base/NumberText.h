// The two ways in which players see large numbers.
#pragma once

#include <string>

#include "base/Format.h"

// Letters name groups of three digits, the Korean words groups of four.
enum class NumberUnits { Letters, Korean };

// The two highest groups, cut off and never rounded up: 1234567 is "1B 234A", or "123만 4567".
std::string ToUnitString(double value, NumberUnits units = NumberUnits::Letters);

// All digits: "1,234,567".
inline std::string ToMoneyString(FormatValue value) { return value.text("#,##0"); }
