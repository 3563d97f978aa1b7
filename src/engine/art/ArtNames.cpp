/*
 * Replaces names after a $ sign in a text by their values, and computes darker and lighter shades
 * of colours. paint() and fill() share replace(), which looks names up with find(), first in this
 * object and then outwards, so that an inner value hides an outer one. set() paints a value before
 * storing it, which fixes the names written with $ in it at that moment.
 */
#include "engine/art/ArtNames.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/Attributes.h"

namespace {
constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ_0123456789";
constexpr std::string_view loud = "#ff00ff";

// Moves each channel by `part` towards the other colour and keeps the alpha of `a`. For example,
// shade() turns white into #bfbcceff.
Color mix(Color a, uint32 other, float part) {
  Color b = Color::rgb(other);
  return {lerp(a.r, b.r, part), lerp(a.g, b.g, part), lerp(a.b, b.b, part), a.a};
}
// Darker shades are mixed with blue, lighter ones with yellow.
Color shade(Color color) { return mix(color, 0x2b1f5c, 0.3f); }
Color light(Color color) { return mix(color, 0xfffbe8, 0.42f); }

std::string written(Color color) {
  auto byte = [](float value) { return static_cast<int>(std::lround(std::clamp(value, 0.f, 1.f) * 255)); };
  return fmt::format("#{:02x}{:02x}{:02x}{:02x}", byte(color.r), byte(color.g), byte(color.b), byte(color.a));
}
}  // namespace

Color ArtNames::color(std::string_view text) {
  // A text of four characters is taken as #rgb, and each digit is doubled: #f80 is read as
  // #ff8800. What can't be read becomes the loud colour.
  if (text.size() != 4) return readColor(text).value_or(colorOf(loud));
  const char digits[] = {text[0], text[1], text[1], text[2], text[2], text[3], text[3]};
  return readColor({digits, std::size(digits)}).value_or(colorOf(loud));
}

void ArtNames::set(std::string_view name, std::string_view value) {
  // Painted before the old value is replaced, so a name may be set from its own earlier value, as
  // in $cloth- for `cloth`.
  std::string painted = paint(value);
  for (auto& [old, text] : values_)
    if (old == name) return text.swap(painted);
  values_.emplace_back(name, std::move(painted));
}

const std::string* ArtNames::find(std::string_view name) const {
  for (const ArtNames* names = this; names; names = names->outer_)
    for (const auto& [known, value] : names->values_)
      if (known == name) return &value;
  return nullptr;
}

bool ArtNames::has(std::string_view name) const {
  return std::any_of(values_.begin(), values_.end(), [&](const auto& value) { return value.first == name; });
}

std::string ArtNames::paint(std::string_view text, std::string* unknown) const {
  return replace(text, true, unknown);
}
std::string ArtNames::fill(std::string_view text) const { return replace(text, false, nullptr); }

std::string ArtNames::replace(std::string_view text, bool follows, std::string* unknown) const {
  std::string painted;
  while (true) {
    std::size_t sign = text.find('$');
    painted += text.substr(0, sign);
    if (sign == text.npos) return painted;
    bool braced = text.substr(sign + 1).starts_with('{');
    std::size_t start = sign + 1 + braced;
    std::size_t end = std::min(text.find_first_not_of(letters, start), text.size());
    std::string_view name = text.substr(start, end - start);
    // Skips the closing brace, so that a - or + after it is still seen as a shade.
    if (braced && end < text.size()) ++end;

    const std::string* value = find(name);
    if (!value && unknown) *unknown = name;
    std::string result(value ? *value : loud), color = result;
    // A value can itself be a name. Four steps at most are followed, so names that refer to each
    // other can't loop forever. With `cloth` = gold and `gold` = #e0b040, paint() turns $cloth
    // into #e0b040, and fill() into gold.
    for (int step = 0; step < 4 && value; ++step) {
      value = find(color);
      if (value) color = *value;
    }
    // The signs make shades only after a colour. If `width` is 10, $width-2 becomes 10-2.
    bool shaded = end < text.size() && (text[end] == '-' || text[end] == '+') && color.starts_with('#');
    if (follows || shaded) result = color;
    if (shaded) {
      Color mixed = ArtNames::color(color);
      // Each sign mixes once more, so $cloth-- is darker than $cloth-.
      for (; end < text.size() && (text[end] == '-' || text[end] == '+'); ++end)
        mixed = text[end] == '-' ? shade(mixed) : light(mixed);
      result = written(mixed);
    }
    painted += result;
    text.remove_prefix(end);
  }
}
