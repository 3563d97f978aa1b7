// Cleans up what a player has typed, so that it can be shown to others.
#pragma once

#include <string>
#include <string_view>

#include "base/Types.h"

// Returns the text as one line of at most `longest` UTF-16 units. Line breaks and tabs become spaces. Invalid
// bytes, control characters, invisible characters and spaces at the ends are removed, and so are accents
// after the third on a letter.
std::string plainText(std::string_view typed, int64 longest);

// Returns the text in capital letters, so that words can be found however they are typed.
std::u32string capitals(std::string_view typed);
