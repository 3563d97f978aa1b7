/*
 * Splits a text with tags into the plain text and the spans that the tags change. The constructor
 * repairs broken UTF-8, then walks the source once: each '<' is tried as a tag, and what isn't one
 * is copied byte by byte. Signs replaced by literal() turn back only while they are copied, when
 * they can no longer open a tag.
 */
#include "engine/text/Markup.h"

#include <glib.h>

#include <algorithm>

#include "base/ReadNumber.h"
#include "engine/Attributes.h"

namespace {
constexpr std::pair<std::string_view, uint32> namedColors[] = {
    {"white", 0xffffff}, {"black", 0x000000}, {"red", 0xff4b55},    {"yellow", 0xffd84c},
    {"green", 0x7dffa0}, {"blue", 0x4aa8ff},  {"orange", 0xff9f3d}, {"purple", 0xb98cff},
    {"gray", 0xaeb8e8},  {"grey", 0xaeb8e8},
};

std::optional<Color> readNameOrColor(std::string_view value) {
  for (const auto& [name, color] : namedColors)
    if (value == name) return Color::rgb(color);
  return readColor(value);
}

// Returns what an opening tag changes, or nothing if it isn't a known tag.
std::optional<Markup::Span> readTag(std::string_view tag) {
  // `begin` and `end` stay 0 here, the constructor sets them.
  Markup::Span span{};
  if (tag == "b") {
    span.bold = true;
    return span;
  }
  std::size_t equals = tag.find('=');
  if (equals == tag.npos) return std::nullopt;
  std::string_view name = tag.substr(0, equals), value = tag.substr(equals + 1);
  if (name == "color") {
    span.color = readNameOrColor(value);
    return span.color ? std::optional(span) : std::nullopt;
  }
  if (name != "size") return std::nullopt;
  // An unreadable number becomes 0, which the range below refuses, so the tag is shown as text.
  span.size = readNumber<float>(value).value_or(0);
  return span.size > 0 && span.size < 1000 ? std::optional(span) : std::nullopt;
}

// literal() replaces each character of `special` by one of `standIns`, which takes three bytes. So no later
// step reads the text of a player as tags.
constexpr std::string_view special = "<>{}";
constexpr std::string_view standIns = "\ue000\ue001\ue002\ue003";
constexpr std::size_t standInSize = 3;
}  // namespace

std::string literal(std::string_view text) {
  std::string result;
  for (char sign : text) {
    // For '>' this is 1, so bytes 3 to 5 of `standIns` are added.
    std::size_t place = special.find(sign);
    if (place == special.npos)
      result += sign;
    else
      result += standIns.substr(place * standInSize, standInSize);
  }
  return result;
}

Markup::Markup(std::string_view source) {
  std::string valid;
  if (!g_utf8_validate_len(source.data(), source.size(), nullptr)) {
    gchar* made = g_utf8_make_valid(source.data(), static_cast<gssize>(source.size()));
    valid = made;
    g_free(made);
    // From here on, `source` and the names in `open` point into `valid`, so it must outlive the
    // loop.
    source = valid;
  }

  // Names of open tags and the index of their spans.
  std::vector<std::pair<std::string_view, std::size_t>> open;
  for (std::size_t at = 0; at < source.size();) {
    char sign = source[at];
    if (sign == '<') {
      std::size_t end = source.find('>', at);
      // Without a '>' the tag is empty, which readTag() refuses, so the '<' is shown.
      std::string_view tag = end == source.npos ? "" : source.substr(at + 1, end - at - 1);
      if (tag.starts_with('/')) {
        // Searches from the back, so that the innermost tag of that name is closed. Tags opened
        // after it stay open, so spans may overlap.
        auto opened = std::find_if(open.rbegin(), open.rend(),
                                   [&](const auto& entry) { return entry.first == tag.substr(1); });
        if (opened != open.rend()) {
          spans[opened->second].end = text.size();
          open.erase(std::next(opened).base());
          at = end + 1;
          continue;
        }
      } else if (auto span = readTag(tag)) {
        span->begin = text.size();
        // Keeps the name without its value, because a closing tag has none. The size of `spans` is
        // the index that the new span is about to get.
        open.emplace_back(tag.substr(0, tag.find('=')), spans.size());
        spans.push_back(*span);
        at = end + 1;
        continue;
      }
    } else if (sign == standIns[0] && source.substr(at, 2) == standIns.substr(0, 2)) {
      // Other characters can share the first two bytes, so all three are compared. A match at byte
      // 6 gives special[2], the '{'.
      std::size_t place = standIns.find(source.substr(at, standInSize));
      if (place != standIns.npos) {
        text += special[place / standInSize];
        at += standInSize;
        continue;
      }
    }
    text += sign;
    ++at;
  }
  for (const auto& [name, span] : open) spans[span].end = text.size();
}
