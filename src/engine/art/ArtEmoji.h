// Emoji as pictures for SVG, which can't draw them from their font.
#pragma once

#include <string>
#include <string_view>

// Returns a data address with a square PNG picture that has the dark outline of all our drawings. It is empty
// if the font has no picture for the character. Any thread may call this.
std::string emojiPicture(std::string_view sign);
