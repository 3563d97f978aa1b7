#include <gtest/gtest.h>

#include "engine/text/TextLayout.h"

namespace {
TextLayout layout(std::string_view text, const TextStyle& style = {}, Vec2 box = {}) {
  TextLayout layout;
  layout.set(text, style, box);
  return layout;
}
}  // namespace

TEST(TextLayout, measuresWithoutAWindow) {
  Vec2 one = layout("Vorn").size();
  TextStyle large;
  large.size = 64;
  Vec2 twice = layout("Vorn", large).size();
  EXPECT_GT(one.x, 32);
  EXPECT_NEAR(twice.x, 2 * one.x, 0.1);
  EXPECT_NEAR(twice.y, 2 * one.y, 0.1);
  EXPECT_NEAR(layout("a\nb").size().y, 2 * one.y, 0.1);
  // Characters from other fonts don't change the height of a line.
  EXPECT_EQ(layout("한국어 日本語 🎲").size().y, one.y);
  EXPECT_EQ(layout("").lines(), 1);
  EXPECT_NEAR(layout("<size=64>Vorn</size>").size().x, twice.x, 0.1);
}

TEST(TextLayout, wrapsAndShrinks) {
  const char* text = "Copies of one kind make it stronger";
  TextStyle style;
  float width = layout(text).size().x;
  EXPECT_EQ(layout(text, style, {width / 2, 100}).lines(), 1);
  style.wrap = true;
  TextLayout wrapped = layout(text, style, {width / 2, 100});
  EXPECT_GE(wrapped.lines(), 2);
  EXPECT_LE(wrapped.size().x, width / 2 + 1);

  style.smallest = 10;
  TextLayout fitted = layout(text, style, {width / 2, 60});
  EXPECT_LT(fitted.fontSize(), 32);
  EXPECT_LE(fitted.size().y, 60.5);
  EXPECT_LE(fitted.size().x, width / 2 + 1);
  EXPECT_EQ(layout(text, style, {20, 20}).fontSize(), 10);  // the smallest size allowed

  style.wrap = false;
  TextLayout line = layout(text, style, {width / 2, 60});
  EXPECT_NEAR(line.size().x, width / 2, 0.5);
  EXPECT_NEAR(line.fontSize(), 16, 0.1);
}

TEST(TextLayout, shrinksRatherThanBreakAWord) {
  TextStyle style;
  style.size = 32;
  const Vec2 word = layout("Desbloquear", style).size();
  style.wrap = true;
  style.smallest = 16;
  EXPECT_NEAR(layout("Desbloquear", style, {word.x * 0.75f, 200}).fontSize(), 24, 0.5);
  EXPECT_GT(layout("Desbloquear", style, {word.x * 0.4f, 400}).fontSize(), 31) << "it breaks at any size";
}

TEST(TextLayout, measuresTheSameWhenOnlyItsSizeHasChanged) {
  for (const char* text : {"12A 345", "a <size=20>small</size> word"}) {
    TextLayout grown, fresh;
    grown.set(text, {.size = 50});
    grown.set(text, {.size = 80});
    fresh.set(text, {.size = 80});
    EXPECT_NEAR(grown.size().x, fresh.size().x, 0.01) << text;
    EXPECT_NEAR(grown.size().y, fresh.size().y, 0.01) << text;
  }
}

TEST(TextLayout, breaksKoreanAtSpaces) {
  TextStyle style;
  style.wrap = true;
  const float syllable = layout("몬").size().x;
  const struct {
    const char* text;
    int lines;
  } cases[] = {
      {"몬스터 처치하기 몬스터", 3},  // the characters would fit into two lines, but not the words
      {"몬스터 <color=red>처치</color>하기 몬스터", 3},
      {"몬스터 100마리를 몬스터", 3},
      {"몬스터를처치하세요", 2},  // a word wider than a line
      {"日本語 日本語です 日本", 2},
  };
  for (const auto& [text, lines] : cases) {
    const TextLayout wrapped = layout(text, style, {syllable * 6.2f, 500});
    EXPECT_EQ(wrapped.lines(), lines) << text;
    EXPECT_LE(wrapped.size().x, syllable * 6.2f + 1) << text;
  }
}

TEST(TextLayout, breaksJapaneseWhereItReadsBest) {
  TextStyle style;
  style.wrap = true;
  const float sign = layout("力").size().x;
  const struct {
    const char* text;
    float width;                           // of the longest line, in characters
  } cases[] = {{"攻撃力攻撃力攻", 4},      // lines of 4 and 3 characters, not of 6 and 1
               {"攻撃力攻撃力攻撃力", 6},  // 3 characters on the last line are enough
               {"攻撃力攻撃力", 6},       {"攻撃力 会心ダメージ", 6},
               {"攻撃力。会心ダメ", 4},      // a sentence begins on a new line
               {"モンスター5体を攻撃", 5}};  // a number stays with the thing that it counts
  for (const auto& [text, width] : cases)
    EXPECT_NEAR(layout(text, style, {sign * 6.2f, 500}).size().x, sign * width, 2) << text;
}

TEST(TextLayout, leavesNoNumberAloneOnTheLastLine) {
  TextStyle style;
  style.wrap = true;
  const Vec2 room{layout("Silver league, rank").size().x + 1, 500};
  EXPECT_NEAR(layout("Silver league, rank 50", style, room).size().x, layout("Silver league,").size().x, 0.1);
}

TEST(TextLayout, caretsAndPointsMeet) {
  TextStyle style;
  style.wrap = true;
  style.align = {0.5f, 1};
  std::string text = "ab 한국어\ncd";
  Rect box{-100, -200, 200, 400};
  TextLayout place = layout(text, style, {box.w, box.h});
  for (std::size_t byte : {0, 1, 3, 6, 9, 13, 15}) {
    Rect caret = place.caret(byte, box);
    EXPECT_EQ(place.byteAt(caret.center(), box), byte);
    EXPECT_TRUE(caret.x >= box.x && caret.x <= box.x + box.w);
  }
  EXPECT_NEAR(place.caret(0, box).y + place.caret(0, box).h, 200, 0.1);  // the first line begins at the top
  EXPECT_LT(place.caret(13, box).y, place.caret(12, box).y);
  EXPECT_EQ(place.byteAt({1000, -1000}, box), text.size());
}
