#include "base/PlainText.h"

#include <wctype.h>

#include <algorithm>
#include <span>

#include "base/Utf8.h"

namespace {

struct Range {
  char32_t first, last;
};

constexpr Range blanks[] = {{'\t', '\r'}, {' ', ' '}, {0x85, 0x85}, {0x2028, 0x2029}};
// Control characters, invisible characters such as marks for the writing direction, private characters, and
// the character for an invalid byte.
constexpr Range unwanted[] = {{0, 0x1F},        {0x7F, 0x9F},     {0x61C, 0x61C},   {0x200B, 0x200B},
                              {0x200E, 0x200F}, {0x202A, 0x202E}, {0x2060, 0x206F}, {0xE000, 0xF8FF},
                              {0xFEFF, 0xFEFF}, {0xFFF9, 0xFFFF}};
constexpr Range accents[] = {{0x300, 0x36F},   {0x483, 0x489},   {0xE34, 0xE3A},   {0xE47, 0xE4E},
                             {0x1AB0, 0x1AFF}, {0x1DC0, 0x1DFF}, {0x20D0, 0x20FF}, {0xFE20, 0xFE2F}};
constexpr int mostAccents = 3;

bool isIn(std::span<const Range> ranges, char32_t sign) {
  return std::ranges::any_of(ranges, [=](Range range) { return range.first <= sign && sign <= range.last; });
}

}  // namespace

std::string plainText(std::string_view typed, int64 longest) {
  std::string plain;
  int accentsInARow = 0;
  while (!typed.empty()) {
    std::string_view bytes = typed;
    const char32_t sign = takeCharacter(typed);
    bytes.remove_suffix(typed.size());

    const bool blank = isIn(blanks, sign);
    if (blank ? plain.empty() : isIn(unwanted, sign)) continue;
    accentsInARow = isIn(accents, sign) ? accentsInARow + 1 : 0;
    if (accentsInARow > mostAccents) continue;
    longest -= sign > 0xFFFF ? 2 : 1;
    if (longest < 0) break;
    plain += blank ? " " : bytes;
  }
  while (plain.ends_with(' ')) plain.pop_back();
  return plain;
}

std::u32string capitals(std::string_view typed) {
  static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  std::u32string signs;
  while (!typed.empty()) {
    char32_t sign = takeCharacter(typed);
    signs += unicode ? static_cast<char32_t>(towupper_l(sign, unicode)) : sign;
  }
  return signs;
}
