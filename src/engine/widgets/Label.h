// Shows a text in its node's rectangle.
#pragma once

#include <string>

#include "engine/text/TextLayout.h"
#include "engine/widgets/Arranger.h"

class Label : public Arranger {
 public:
  void setText(std::string_view markup);
  const std::string& text() const { return text_; }
  // Shows the text with this alias, in the chosen language.
  void setAlias(std::string_view alias);

  std::string font;  // font families; empty: those of the chosen language
  Color color;
  float& fontSize() { return style_.size; }
  TextStyle& style() { return style_; }

  Vec2 preferredSize();            // of the whole text, wrapped if the label wraps
  float shownFontSize();           // after shrinking
  Rect caret(std::size_t byte);    // the cursor's place before this byte
  std::size_t byteAt(Vec2 point);  // the byte nearest to a point of the node
  void arrange() override;

  void draw(Painter& painter, const Placement& at, float opacity) override;
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  void layOut();

  std::string text_, alias_;
  int translation_ = 0;  // the value of Engine::translations when the alias was read
  TextStyle style_;
  TextLayout layout_;
  bool fitsWide_ = false, fitsHigh_ = false;
  float widest_ = 0;  // the most that a label widens to fit its text; 0: no limit
};
