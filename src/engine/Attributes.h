// Reads the values of template attributes.
#pragma once

#include <charconv>
#include <optional>
#include <string_view>

#include "engine/Geometry.h"

inline float numberOf(std::string_view text) {
  while (!text.empty() && (text.front() == ' ' || text.front() == '+')) text.remove_prefix(1);
  float value = 0;
  std::from_chars(text.data(), text.data() + text.size(), value);
  return value;
}

// Reads "3,4". A single number is used for both values.
inline Vec2 pairOf(std::string_view text) {
  std::size_t comma = text.find(',');
  float first = numberOf(text.substr(0, comma));
  return {first, comma == text.npos ? first : numberOf(text.substr(comma + 1))};
}

// Reads "#RRGGBB" or "#RRGGBBAA". Returns nothing if the text is anything else.
inline std::optional<Color> readColor(std::string_view text) {
  if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return {};
  uint32 digits = 0;
  const char* end = text.data() + text.size();
  if (std::from_chars(text.data() + 1, end, digits, 16).ptr != end) return {};
  return text.size() == 7 ? Color::rgb(digits) : Color::rgb(digits >> 8, float(digits & 255) / 255);
}
// Like readColor(), but returns white if the text isn't a colour.
inline Color colorOf(std::string_view text) { return readColor(text).value_or(Color()); }

inline bool isOn(std::string_view text) { return text != "no" && text != "0" && text != "false"; }
