// A text field. Its node "Text" shows the text, "Hint" is shown while it is empty, and "Caret" marks the
// position of the next character. A line that is longer than the field moves with the caret.
#pragma once

#include <functional>
#include <string>

#include "engine/input/Touch.h"

class TextInput : public TouchArea {
 public:
  std::function<void(const std::string&)> changed;  // only when the player types, not by setText()
  std::function<void()> entered;                    // the return key, if there is only one line
  // Returns what the field takes of a typed or pasted text. If it isn't set, the field takes everything.
  std::function<std::string(std::string_view)> filter;
  bool readOnly = false;
  int longest = 0;  // in UTF-16 units, like all lengths in the protocol; 0: no limit
  bool manyLines = false;

  const std::string& text() const { return text_; }
  const std::string& composed() const { return composed_; }  // shown at the caret, but not confirmed yet
  void setText(std::string text);
  bool hasFocus() const;

  void typed(std::string_view text);
  void composing(std::string_view text);
  bool keyDown(int code);
  void focusChanged();

  void released(Vec2 point, bool tapped) override;
  void frame() override;
  void hidden() override;
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  bool isFull() const;
  void show();
  void edited();
  void keepInSight(Node& text, float caret);
  std::string text_, composed_;
  std::size_t caret_ = 0;  // a byte of text_
  double blink_ = 0;
  float moved_ = 0;  // how far the text has moved to the left, out of the field
};
