// A text in its node's rectangle.
#pragma once

#include <string>

#include "engine/text/TextLayout.h"
#include "engine/widgets/Arranger.h"

class Label : public Arranger {
 public:
  void setText(std::string_view markup);
  const std::string& text() const { return text_; }
  // The text of the store that has this name, in whatever language is chosen.
  void setAlias(std::string_view alias);

  std::string font;  // families, where it isn't the one of the chosen language
  Color color;
  float& fontSize() { return style_.size; }
  TextStyle& style() { return style_; }

  Vec2 preferredSize();            // of the whole text, wrapped if the label wraps
  float shownFontSize();           // after shrinking
  Rect caret(std::size_t byte);    // before that byte of the text
  std::size_t byteAt(Vec2 point);  // the byte nearest to a point of the node
  void arrange() override;

  void draw(Painter& painter, const Placement& at, float opacity) override;
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  void layOut();

  std::string text_, alias_;
  int translation_ = 0;  // the state of the texts that the alias was read from
  TextStyle style_;
  TextLayout layout_;
  bool fitsWide_ = false, fitsHigh_ = false;
  float widest_ = 0;  // of one that fits itself to its text
};
