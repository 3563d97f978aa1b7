/*
 * Keeps a text, or an alias to translate, and shows it through a TextLayout. Measuring, finding
 * the cursor and drawing all begin with layOut(), which brings the layout up to date, so that
 * setters needn't tell anyone about a change. arrange() uses the same measurement to fit the node
 * to its text.
 */
#include "engine/widgets/Label.h"

#include "engine/Attributes.h"
#include "engine/Engine.h"
#include "engine/Templates.h"

void Label::setText(std::string_view markup) {
  // Otherwise the next change of language would replace this text with the old alias's
  // translation.
  alias_.clear();
  if (text_ != markup) text_ = markup;
}

void Label::setAlias(std::string_view alias) {
  alias_ = alias;
  translation_ = engine().translations;
  text_ = engine().translate ? engine().translate(alias) : std::string(alias);
}

void Label::layOut() {
  // Reads the alias again once the engine's count differs from the one stored with it. The copy
  // keeps the argument apart from `alias_`, which setAlias() assigns.
  if (!alias_.empty() && translation_ != engine().translations) setAlias(std::string(alias_));
  style_.font = font.empty() ? engine().font : font;
  Vec2 box = node().size();
  // The node's own width may come from an earlier fit, and would hold a longer text to it; so the
  // limit is passed instead.
  if (fitsWide_) box.x = widest_;
  if (fitsHigh_) box.y = 0;
  layout_.set(text_, style_, box);
}

Vec2 Label::preferredSize() {
  layOut();
  return layout_.size();
}

float Label::shownFontSize() {
  layOut();
  return layout_.fontSize();
}

Rect Label::caret(std::size_t byte) {
  layOut();
  return layout_.caret(byte, node().box());
}
std::size_t Label::byteAt(Vec2 point) {
  layOut();
  return layout_.byteAt(point, node().box());
}

void Label::arrange() {
  if (!fitsWide_ && !fitsHigh_) return;
  Vec2 size = node().size(), wanted = preferredSize();
  // A side that isn't fitted keeps its size: with fit="high", the width stays and the height
  // follows the text.
  node().resize({fitsWide_ ? wanted.x : size.x, fitsHigh_ ? wanted.y : size.y});
}

void Label::draw(Painter& painter, const Placement& at, float opacity) {
  // An empty text with an alias still goes on, since layOut() may find a new translation.
  if (text_.empty() && alias_.empty()) return;
  layOut();
  layout_.draw(painter, at, node().box(), color.fade(opacity));
}

bool Label::set(std::string_view attribute, std::string_view value) {
  // Serves both directions; any word other than these four means the middle.
  auto part = [value] {
    return value == "left" || value == "bottom" ? 0.f : value == "right" || value == "top" ? 1.f : 0.5f;
  };
  if (attribute == "text") {
    // Aliases begin in this way. Any other value is the text itself.
    if (value.starts_with("TEXT_") || value.starts_with("UI_TEXT_"))
      setAlias(value);
    else
      setText(value);
  } else if (attribute == "font")
    style_.size = numberOf(value);
  else if (attribute == "bold")
    style_.bold = isOn(value);
  else if (attribute == "color")
    color = colorOf(value);
  else if (attribute == "align")
    style_.align.x = part();
  else if (attribute == "valign")
    style_.align.y = part();
  else if (attribute == "outline")
    style_.outline = numberOf(value);
  else if (attribute == "wrap")
    style_.wrap = isOn(value);
  else if (attribute == "smallest")
    style_.smallest = numberOf(value);
  else if (attribute == "fit")
    fitsWide_ = value != "high", fitsHigh_ = value != "wide";
  else if (attribute == "widest")
    widest_ = numberOf(value);
  else
    return false;
  return true;
}

TAG("text", Label)
