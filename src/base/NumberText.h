// The two ways in which players see large numbers.
#pragma once

#include <string>

#include "base/Format.h"

// Letters stand for groups of three digits, the Korean words for groups of four.
enum class NumberUnits { Letters, Korean };

// Writes the two highest groups and cuts off the rest: 1234567 is "1B 234A", or "123만 4567".
std::string ToUnitString(double value, NumberUnits units = NumberUnits::Letters);

// Writes all digits: "1,234,567".
inline std::string ToMoneyString(FormatValue value) { return value.text("#,##0"); }
