#include "widgets/LockCover.h"

#include <algorithm>

#include "engine/Templates.h"
#include "engine/input/Touch.h"

namespace {

struct Look {
  Rect room;  // for the picture and the text
  float shade, picture, font, margin;
  bool hasSign;
};

// Returns the place and size of the lock: at the bottom of a page, at the right of a wide row, and over the
// whole area of anything smaller.
Look lookOf(Rect box) {
  constexpr float pageHeight = 500, rowWidth = 900;
  if (box.h >= pageHeight) {
    const float width = std::min(box.w - 60, 900.f);
    return {{-width / 2, box.y + 14, width, 240}, 0.6f, 170, 48, 36, true};
  }
  if (box.w >= rowWidth) {
    const bool isLow = box.h < 300;
    // In a row of middle height, the condition has room for three lines, so its box is narrower and covers
    // less of the row's name.
    const float width = box.h < 200 ? 440 : isLow ? 350 : 490;
    const Rect sign{box.x + box.w - width - 16, box.y + 16, width, isLow ? box.h - 30 : 250};
    return {sign, 0.55f, std::min(sign.h - 36, 100.f), isLow ? 26.f : 34.f, 14, true};
  }
  return {box, 1, 84, 28, 18, false};
}

bool isUnderCover(const Node& node) {
  auto covers = [](const Node* other) { return other->active() && other->get<LockCover>(); };
  for (const Node* at = &node; const Node* parent = at->parent(); at = parent)
    if (std::any_of(parent->children().begin() + at->sibling() + 1, parent->children().end(), covers))
      return true;
  return false;
}

}  // namespace

void LockCover::lock(std::string_view condition, const Sprite* league) {
  text->setText(condition);
  if (league) icon->setSprite(league);
  node().setActive(true);
  dirty();
}

void LockCover::redraw() {
  const Look look = lookOf(node().box());
  const bool speaks = !isUnderCover(node());
  Node &picture = icon->node(), &words = text->node();
  cover->tint.a = speaks ? look.shade : 0;
  sign->setActive(speaks && look.hasSign);
  picture.setActive(speaks);
  words.setActive(speaks);

  const Vec2 middle = look.room.center();
  sign->resize({look.room.w, look.room.h});
  sign->position = middle;
  picture.resize({look.picture, look.picture});
  words.resize({look.room.w - look.picture - 4 * look.margin, look.room.h - look.margin});
  text->fontSize() = look.font;
  text->style().align.x = 0;
  const float gap = text->text().empty() ? 0 : look.margin;
  const float width = std::min(text->preferredSize().x, words.size().x);
  const float left = middle.x - (look.picture + gap + width) / 2;
  picture.position = {left + look.picture / 2, middle.y + 4};
  words.position = {left + look.picture + gap + words.size().x / 2, middle.y + 4};
}

COMPONENT(LockCover)
// An image that stops all touches to what is below it. Lists can still be scrolled.
TAG("cover", Image, TouchArea)
