// Writes one entry of a help text: the words to type on the left, and what they do in a column on the right.
// If the words are too long for their column, the explanation begins on the next line.
#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <string_view>

inline std::string helpLine(std::string_view words, std::string_view help) {
  constexpr std::size_t column = 26, width = 74;
  std::string text = fmt::format("  {:<{}}", words, column - 2);
  if (words.size() + 4 > column) text += fmt::format("\n{:{}}", "", column);
  while (help.size() > width) {
    const std::size_t end = std::min(help.rfind(' ', width), width);
    text += fmt::format("{}\n{:{}}", help.substr(0, end), "", column);
    help.remove_prefix(end + (help[end] == ' '));
  }
  return text.append(help) + '\n';
}
