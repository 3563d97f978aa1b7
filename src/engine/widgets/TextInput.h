// A line or more that the player types. A node "Text" in it shows it, "Hint" is seen while it is empty,
// "Caret" stands where the next sign goes. A line that is longer than its room moves with the caret.
#pragma once

#include <functional>
#include <string>

#include "engine/input/Touch.h"

class TextInput : public TouchArea {
 public:
  std::function<void(const std::string&)> changed;  // by the player, not by setText
  std::function<void()> entered;                    // the return key, where there is one line
  bool readOnly = false;
  int longest = 0;  // in UTF-16 units, as the game counts; 0: no limit
  bool manyLines = false;

  const std::string& text() const { return text_; }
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
  void show();
  void edited();
  void keepInSight(Node& text, float caret);
  std::string text_, composed_;
  std::size_t caret_ = 0;  // a byte of text_
  double blink_ = 0;
  float moved_ = 0;  // to the left, out of its room
};
