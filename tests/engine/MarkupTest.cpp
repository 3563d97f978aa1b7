/*
 * Checks how Markup splits a source into visible text and spans of colour, size and bold. told()
 * writes both as one string, so that a table of cases can be compared. The other tests cover text
 * that must not act as markup, and broken UTF-8.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/text/Markup.h"

namespace {
// Returns the visible text, with its spans written out.
std::string told(std::string_view source) {
  Markup markup(source);
  std::string result = markup.text;
  for (const auto& span : markup.spans) {
    result += fmt::format(" [{}-{}", span.begin, span.end);
    if (span.color)
      for (float part : {span.color->r, span.color->g, span.color->b, span.color->a})
        result += fmt::format(" {:.0f}", part * 255);
    // A size of 0 means that the span leaves the size alone.
    if (span.size > 0) result += fmt::format(" size {}", span.size);
    result += span.bold ? " bold]" : "]";
  }
  return result;
}
}  // namespace

TEST(Markup, readsItsTagsAndLeavesEverythingElse) {
  // Positions count bytes of the visible text: each Korean letter takes three, so the second lies
  // at 3-6. Spans stand in the order of their opening tags, may overlap, and run to the end if
  // left open. A tag with an unknown name or a bad value stays in the text.
  const std::pair<const char*, const char*> cases[] = {
      {"plain", "plain"},
      {"a<color=#FF8000>b</color>c", "abc [1-2 255 128 0 255]"},
      {"<color=#FF800080>b</color>", "b [0-1 255 128 0 128]"},
      {"<color=white>b", "b [0-1 255 255 255 255]"},
      {"<size=23>a<b>b</b></size>c", "abc [0-2 size 23] [1-2 bold]"},
      {"<color=#000000>a<color=white>b</color>c</color>", "abc [0-3 0 0 0 255] [1-2 255 255 255 255]"},
      {"<b><size=9>a</b>b</size>", "ab [0-1 bold] [0-2 size 9]"},
      {"<Kim> <i>1 < 2</i>", "<Kim> <i>1 < 2</i>"},
      {"<color=#12>a</color>", "<color=#12>a</color>"},
      {"<size=0><size=nan><size=1e9><size=-4>", "<size=0><size=nan><size=1e9><size=-4>"},
      {"</b>a<", "</b>a<"},
      {"한<b>국</b>", "한국 [3-6 bold]"},
  };
  for (auto [source, expected] : cases) EXPECT_EQ(told(source), expected) << source;
}

TEST(Markup, literalTextNeverActs) {
  const std::string name = "<color=red>{b}Mira</color>";
  std::string text = fmt::format("<b>{}</b>", literal(name));
  EXPECT_EQ(text.find_first_of("{}"), std::string::npos);  // GetText() turns {b} into <b>
  Markup markup(text);
  // The name comes back letter for letter, and the one span is that of the <b> around it.
  EXPECT_EQ(markup.text, name);
  EXPECT_EQ(markup.spans.size(), 1u);
}

TEST(Markup, brokenBytesBecomeSigns) {
  // 0xff never occurs in UTF-8, and 0xe2 needs two more bytes that "z" doesn't supply. Each
  // becomes one sign, and the "z" is kept.
  EXPECT_EQ(Markup("a\xff\xe2z").text, "a\uFFFD\uFFFDz");
  EXPECT_EQ(Markup(std::string_view()).text, "");
}
