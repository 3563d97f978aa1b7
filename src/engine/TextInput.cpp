#include "engine/TextInput.h"

#include <SDL_keycode.h>

#include <algorithm>

#include "engine/Attributes.h"
#include "engine/Engine.h"
#include "engine/Image.h"
#include "engine/Label.h"
#include "engine/Markup.h"
#include "engine/Templates.h"

namespace {
int utf16Length(std::string_view text) {
  int units = 0;
  for (unsigned char byte : text) units += (byte & 0xC0) != 0x80 ? byte >= 0xF0 ? 2 : 1 : 0;
  return units;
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
  std::string allowed(text);
  if (!manyLines) std::erase(allowed, '\n');
  if (readOnly || (longest > 0 && utf16Length(text_) + utf16Length(allowed) > longest)) return show();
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
  if (Node* node = this->node().child("Text"); node && !text_.empty()) {
    Placement at = node->onCanvas();
    if (auto* label = node->get<Label>(); label && at.determinant() != 0)
      caret_ = std::min(label->byteAt(at.back(point)), text_.size());
  }
  show();
}

void TextInput::hidden() {
  if (hasFocus()) engine().input.focus(nullptr);
}

void TextInput::show() {
  blink_ = 0;
  std::string seen = text_;
  seen.insert(caret_, composed_);
  if (Node* text = node().child("Text"))
    if (auto* label = text->get<Label>()) label->setText(literal(seen));
  if (Node* hint = node().child("Hint")) hint->setActive(seen.empty());
}

void TextInput::frame() {
  Node* caret = node().child("Caret");
  Node* text = node().child("Text");
  if (!caret || !text) return;
  blink_ += engine().time.realDelta;
  caret->setActive(hasFocus() && std::fmod(blink_, 1) < 0.6);
  if (auto* label = text->get<Label>()) {
    Rect place = label->caret(caret_ + composed_.size());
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
