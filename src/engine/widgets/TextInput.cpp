#include "engine/widgets/TextInput.h"

#include <SDL_keycode.h>

#include <algorithm>

#include "base/Format.h"
#include "engine/Attributes.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/text/Markup.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"

namespace {
// Removes the last character.
void removeCharacter(std::string& text) {
  while (!text.empty() && (static_cast<unsigned char>(text.back()) & 0xC0) == 0x80) text.pop_back();
  if (!text.empty()) text.pop_back();
}
bool insideSign(const std::string& text, std::size_t at) {
  return at < text.size() && (static_cast<unsigned char>(text[at]) & 0xC0) == 0x80;
}
}  // namespace

bool TextInput::hasFocus() const { return engine().input.focused() == this; }

void TextInput::setText(std::string text) {
  text_ = std::move(text);
  caret_ = text_.size();
  show();
}

void TextInput::typed(std::string_view text) {
  composed_.clear();
  std::string allowed = filter ? filter(text) : std::string(text);
  if (!manyLines) std::erase(allowed, '\n');
  if (longest > 0)  // keep as many characters as fit
    while (!allowed.empty() && utf16Length(text_) + utf16Length(allowed) > longest) removeCharacter(allowed);
  if (readOnly || allowed.empty()) return show();
  text_.insert(caret_, allowed);
  caret_ += allowed.size();
  edited();
}

void TextInput::composing(std::string_view text) {
  composed_ = text;
  show();
}

bool TextInput::keyDown(int code) {
  switch (code) {
    case SDLK_BACKSPACE: {
      if (caret_ == 0 || readOnly) return true;
      std::size_t end = caret_;
      do --caret_;
      while (caret_ > 0 && insideSign(text_, caret_));
      text_.erase(caret_, end - caret_);
      edited();
      return true;
    }
    case SDLK_LEFT:
      if (caret_ > 0) do
          --caret_;
        while (caret_ > 0 && insideSign(text_, caret_));
      break;
    case SDLK_RIGHT:
      if (caret_ < text_.size()) do
          ++caret_;
        while (insideSign(text_, caret_));
      break;
    case SDLK_HOME:
      caret_ = 0;
      break;
    case SDLK_END:
      caret_ = text_.size();
      break;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      if (manyLines)
        typed("\n");
      else if (entered)
        entered();
      return true;
    case SDLK_ESCAPE:
      engine().input.focus(nullptr);
      return true;
    default:
      return false;
  }
  show();
  return true;
}

void TextInput::edited() {
  show();
  if (changed) changed(text_);
}

void TextInput::focusChanged() {
  composed_.clear();
  show();
}

void TextInput::released(Vec2 point, bool tapped) {
  if (!tapped || readOnly) return;
  engine().input.focus(this);
  if (Node* node = this->node().find("Text"); node && !text_.empty()) {
    Placement at = node->onCanvas();
    if (auto* label = node->get<Label>(); label && at.determinant() != 0)
      caret_ = std::min(label->byteAt(at.back(point)), text_.size());
  }
  show();
}

void TextInput::hidden() {
  if (hasFocus()) engine().input.focus(nullptr);
}

// A full field doesn't show what an input method is composing, because it won't take it.
bool TextInput::isFull() const { return longest > 0 && utf16Length(text_) >= longest; }

void TextInput::show() {
  blink_ = 0;
  std::string seen = text_;
  if (!isFull()) seen.insert(caret_, composed_);
  if (Node* text = node().find("Text"))
    if (auto* label = text->get<Label>()) label->setText(literal(seen));
  if (Node* hint = node().find("Hint")) hint->setActive(seen.empty());
}

// Moves the text so that the caret can be seen. `caret` is its distance from the start of the text.
void TextInput::keepInSight(Node& text, float caret) {
  float room = text.size().x;
  float wanted = hasFocus() ? std::clamp(moved_, std::max(caret - room, 0.f), std::max(caret, 0.f)) : 0;
  text.position.x -= wanted - moved_;
  moved_ = wanted;
}

void TextInput::frame() {
  Node* caret = node().find("Caret");
  Node* text = node().find("Text");
  if (!caret || !text) return;
  blink_ += engine().time.realDelta;
  caret->setActive(hasFocus() && std::fmod(blink_, 1) < 0.6);
  if (auto* label = text->get<Label>()) {
    Rect place = label->caret(isFull() ? caret_ : caret_ + composed_.size());
    if (!label->style().wrap) keepInSight(*text, place.x - text->box().x);
    caret->position = text->position + place.center();
    caret->resize({4, place.h});
  }
}

bool TextInput::set(std::string_view attribute, std::string_view value) {
  if (attribute == "longest")
    longest = static_cast<int>(numberOf(value));
  else if (attribute == "lines")
    manyLines = value == "many";
  else if (attribute == "readOnly")
    readOnly = isOn(value);
  else
    return false;
  return true;
}

TAG("input", Image, TextInput)
