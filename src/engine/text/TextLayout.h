// Places a text in a box: wraps, aligns and shrinks it, measures it and draws it. Measuring also works
// without a window.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"

class Painter;
struct Font;
struct Markup;

struct TextStyle {
  // Families, separated by commas; each character is taken from the first one that has it.
  std::string font = "Noto Sans";
  float size = 32;  // canvas units
  bool bold = false;
  Vec2 align{0.5f, 0.5f};  // in the box: 0 left or bottom, 1 right or top
  float outline = 0;       // as a share of the font size: 0.1 can be read on any background
  bool wrap = false;       // lines end at the edge of the box
  float smallest = 0;      // a text that is larger than the box shrinks down to this size; 0: never
  float lineHeight = 1;

  bool operator==(const TextStyle&) const = default;
};

// Returns the colour, mixed with enough white to be readable inside a dark outline.
constexpr Color brightened(Color ink) {
  constexpr float least = 0.55f;
  const float light = 0.3f * ink.r + 0.59f * ink.g + 0.11f * ink.b;
  const float white = light < least ? (least - light) / (1 - light) : 0;
  return {ink.r + white * (1 - ink.r), ink.g + white * (1 - ink.g), ink.b + white * (1 - ink.b), ink.a};
}

class TextLayout {
 public:
  // Sets the text, its style and its box. You can call this in each frame: it does nothing if they haven't
  // changed.
  void set(std::string_view markup, const TextStyle& style, Vec2 box = {});

  Vec2 size() const { return size_; }  // of the text itself, canvas units
  int lines() const { return static_cast<int>(lines_.size()); }
  float fontSize() const { return fontSize_; }  // after shrinking

  // Draws the text into `box`, which has the size that set() was given. `at` converts the points of `box` to
  // the canvas. Words in a <color> tag keep their own colour, which also fades with the alpha of `color`. If
  // the text has an outline, their colour is made bright enough to be readable.
  void draw(Painter& painter, const Placement& at, Rect box, Color color = {}) const;

  // For text inputs: caret() returns the cursor's place before `byte` of the visible text, as a rectangle
  // without width. byteAt() returns the byte nearest to a point.
  Rect caret(std::size_t byte, Rect box) const;
  std::size_t byteAt(Vec2 point, Rect box) const;

 private:
  // Positions and sizes of the characters, from the top left corner, with y growing downwards.
  struct Glyph {
    const Font* font;
    uint32 sign;
    Vec2 pen;
    float size;
    std::size_t line;
    std::optional<Color> color;
  };
  struct Line {
    float width, top, height;
  };
  bool scalesTo(TextStyle style) const;
  void shape(const Markup& text);
  Vec2 leftTop(Rect box) const;

  std::string source_;
  TextStyle style_;
  Vec2 box_;
  float fontSize_ = 0;
  std::vector<Glyph> glyphs_;
  std::vector<Line> lines_;
  Vec2 size_;
  mutable float lastZoom_ = 0;
};
