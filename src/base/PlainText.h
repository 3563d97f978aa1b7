// What somebody has typed, made fit for the screens of others.
#pragma once

#include <string>
#include <string_view>

#include "base/Types.h"

// One line of at most so many UTF-16 units. Breaks become blanks; signs that steer the text, bytes that are
// no sign and towers of accents are left out, and so are the blanks at its ends.
std::string plainText(std::string_view typed, int64 longest);

// In capital letters, to find words in whatever way they are typed.
std::u32string capitals(std::string_view typed);
