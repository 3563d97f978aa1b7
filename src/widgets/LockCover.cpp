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

// Before a page hangs a sign; in a row the picture stands beside the words.
void LockCover::redraw() {
  Vec2 size = node().size();
  Node &picture = icon->node(), &words = text->node();
  const bool isPage = size.y >= 300;
  sign->setActive(isPage);
  cover->tint.a = isPage ? 0.72f : 1;
  if (isPage) {
    const float scale = std::min({size.x / 800, size.y / 520, 1.f});
    sign->scale = picture.scale = words.scale = {scale, scale};
    picture.position = Vec2{0, 76} * scale;
    picture.resize({240, 240});
    words.position = Vec2{0, -134} * scale;
    words.resize({660, 130});
    text->fontSize() = 46;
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
