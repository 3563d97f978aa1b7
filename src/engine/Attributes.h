// Reads the values of template attributes.
#pragma once

#include <charconv>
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

// Reads "#RRGGBB" or "#RRGGBBAA". A shorter text, or one without "#", becomes white.
inline Color colorOf(std::string_view text) {
  uint32 value = 0;
  if (text.size() < 7 || text[0] != '#') return {};
  std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
  return text.size() > 7 ? Color::rgb(value >> 8, float(value & 255) / 255) : Color::rgb(value);
}

inline bool isOn(std::string_view text) { return text != "no" && text != "0" && text != "false"; }
