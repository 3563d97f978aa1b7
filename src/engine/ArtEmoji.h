// Emoji as pictures for SVG, which can't draw them from their font.
#pragma once

#include <string>
#include <string_view>

// A data address of a PNG picture, 136 x 128 pixels; empty when the font has no picture for the sign. Any
// thread may ask.
std::string emojiPicture(std::string_view sign);
