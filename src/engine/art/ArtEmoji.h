// Emoji as pictures for SVG, which can't draw them from their font.
#pragma once

#include <string>
#include <string_view>

// Returns an address that contains the emoji's picture: "data:image/png;base64,...". The picture is square
// and has a dark outline, as all drawings have. Returns an empty text if the font has no picture for the
// character. Any thread may call this.
std::string emojiPicture(std::string_view sign);
