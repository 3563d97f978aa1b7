/*
 * Checks and cleans names one character at a time. takeCharacter() returns the first character and
 * cuts it off the view, and the tables of inclusive ranges decide whether it is a space to drop or
 * a sign to allow.
 */
#include "records/GameLogic.h"

#include <algorithm>

#include "base/Utf8.h"

namespace {

struct Range {
  char32_t first, last;
};

// The range from '-' to '_' covers the digits, the capital letters and the punctuation between
// them. The space isn't in the table.
constexpr Range letters[] = {
    {'a', 'z'},       {'-', '_'},       {0xC0, 0xD6},     {0xD8, 0xF6},     {0xF8, 0x24F},
    {0x1100, 0x11FF}, {0x20AC, 0x20AC}, {0x2C60, 0x2C7F}, {0x3041, 0x3096}, {0x309D, 0x309E},
    {0x30A1, 0x30FA}, {0x30FC, 0x30FC}, {0x4E00, 0x9FEA}, {0xAC00, 0xD7A3},
};
constexpr Range spaces[] = {
    {9, 13},          {' ', ' '},       {0x85, 0x85},     {0xA0, 0xA0},     {0x1680, 0x1680},
    {0x2000, 0x200A}, {0x2028, 0x2029}, {0x202F, 0x202F}, {0x205F, 0x205F}, {0x3000, 0x3000},
};

template <std::size_t N>
bool isIn(const Range (&ranges)[N], char32_t sign) {
  return std::any_of(ranges, ranges + N,
                     [&](Range range) { return range.first <= sign && sign <= range.last; });
}

}  // namespace

std::string GameLogic::RemoveWhiteSpace(std::string_view name) {
  std::string kept;
  while (!name.empty()) {
    std::string_view rest = name;
    // The difference in size is the number of bytes the character took, so characters of several
    // bytes are copied whole.
    if (!isIn(spaces, takeCharacter(rest))) kept += name.substr(0, name.size() - rest.size());
    name = rest;
  }
  return kept;
}

bool GameLogic::IsValidName(std::string_view name) {
  // Counts characters, not bytes: two Hangul syllables have a length of 2, though they take 6
  // bytes.
  int length = 0;
  for (; !name.empty(); ++length)
    if (!isIn(letters, takeCharacter(name))) return false;
  return length >= 2 && length <= 8;
}
