// Emoji as pictures for SVG, which can't draw them from their font.
#pragma once

#include <string>
#include <string_view>

// A data address of a square PNG picture with the dark outline that all our drawings have. Empty when the
// font has no picture for the sign. Any thread may ask.
std::string emojiPicture(std::string_view sign);
