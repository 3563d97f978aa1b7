// A text in its place: wrapped, aligned, shrunk to fit, measured and drawn. It measures without a window,
// too.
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
  std::string font = "Noto Sans";  // families, by commas: each sign comes from the first one that has it
  float size = 32;                 // canvas units
  bool bold = false;
  Vec2 align{0.5f, 0.5f};  // in the box: 0 left or bottom, 1 right or top
  float outline = 0;       // its width as a part of the font size: 0.1 stands out on any ground
  bool wrap = false;       // lines end where the box does
  float smallest = 0;      // a text that is larger than the box shrinks down to this size; 0: it doesn't
  float lineHeight = 1;

  bool operator==(const TextStyle&) const = default;
};

// The colour with as much white as it takes to be read within a dark outline.
constexpr Color brightened(Color ink) {
  constexpr float least = 0.55f;
  const float light = 0.3f * ink.r + 0.59f * ink.g + 0.11f * ink.b;
  const float white = light < least ? (least - light) / (1 - light) : 0;
  return {ink.r + white * (1 - ink.r), ink.g + white * (1 - ink.g), ink.b + white * (1 - ink.b), ink.a};
}

class TextLayout {
 public:
  // Costs nothing when all is as it was, so that it may be called each frame.
  void set(std::string_view markup, const TextStyle& style, Vec2 box = {});

  Vec2 size() const { return size_; }  // of the text itself, canvas units
  int lines() const { return static_cast<int>(lines_.size()); }
  float fontSize() const { return fontSize_; }  // after shrinking

  // `box` is the one that the text was set for, in the placement. Tags have colours of their own, but all
  // share the alpha of `color`. Within an outline they are as bright as it takes to be read.
  void draw(Painter& painter, const Placement& at, Rect box, Color color = {}) const;

  // For text inputs: a line of no width before that byte of what is seen, and the byte nearest to a point.
  Rect caret(std::size_t byte, Rect box) const;
  std::size_t byteAt(Vec2 point, Rect box) const;

 private:
  // Places and sizes of the shaped text, y down from its left top corner.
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
