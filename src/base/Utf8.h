// Reads UTF-8 text character by character.
#pragma once

#include <string_view>

// Removes the first character from the text and returns it. The text must not be empty. If it doesn't begin
// with a valid character, removes only one byte and returns U+FFFD.
inline char32_t takeCharacter(std::string_view& text) {
  constexpr char32_t unknown = 0xFFFD;
  auto lead = static_cast<unsigned char>(text.front());
  std::size_t length = lead < 0x80   ? 1
                       : lead < 0xC2 ? 0
                       : lead < 0xE0 ? 2
                       : lead < 0xF0 ? 3
                       : lead < 0xF5 ? 4
                                     : 0;
  char32_t sign = length < 2 ? lead : lead & (0x7F >> length);
  for (std::size_t i = 1; i < length; ++i) {
    if (i >= text.size() || (text[i] & 0xC0) != 0x80)
      length = 0;
    else
      sign = sign << 6 | (text[i] & 0x3F);
  }
  constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
  bool valid = length && sign >= smallest[length] && sign <= 0x10FFFF && (sign < 0xD800 || sign > 0xDFFF);
  text.remove_prefix(valid ? length : 1);
  return valid ? sign : unknown;
}
