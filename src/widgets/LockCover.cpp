#include "widgets/LockCover.h"

#include <algorithm>

#include "engine/Templates.h"
#include "engine/input/Touch.h"

void LockCover::lock(std::string_view condition, const Sprite* league) {
  text->setText(condition);
  if (league) icon->setSprite(league);
  node().setActive(true);
  dirty();
}

// In a row the picture stands beside the words, elsewhere above them.
void LockCover::redraw() {
  Vec2 size = node().size();
  Node &picture = icon->node(), &words = text->node();
  if (size.y >= 300) {
    picture.position = {0, 56};
    words.position = {0, -44};
    words.resize({size.x - 60, 100});
    text->style().align.x = 0.5f;
    return;
  }
  words.resize({size.x - 180, size.y - 40});
  float gap = text->text().empty() ? 0 : 18, width = std::min(text->preferredSize().x, words.size().x);
  float left = -(picture.size().x + gap + width) / 2;
  picture.position = {left + picture.size().x / 2, 4};
  words.position = {left + picture.size().x + gap + words.size().x / 2, 4};
  text->style().align.x = 0;
}

COMPONENT(LockCover)
// An image that keeps touches from whatever is below and around it. Lists still scroll.
TAG("cover", Image, TouchArea)
