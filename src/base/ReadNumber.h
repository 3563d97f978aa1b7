// Reads a number that somebody has typed or sent.
//
//   if (auto port = readNumber<int32>(text)) connect(*port);
//
// Returns nothing if the text isn't exactly one number, or if the number doesn't fit the type.
#pragma once

#include <charconv>
#include <cmath>
#include <optional>
#include <string_view>

template <class Number>
std::optional<Number> readNumber(std::string_view text) {
  Number number{};
  const char* end = text.data() + text.size();
  if (std::from_chars(text.data(), end, number) != std::from_chars_result{end, std::errc()}) return {};
  if constexpr (std::is_floating_point_v<Number>)
    if (!std::isfinite(number)) return {};
  return number;
}
