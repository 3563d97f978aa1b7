#include "ui/skills/StarRow.h"

#include <algorithm>

#include "engine/Templates.h"

void StarRow::show(int32 transcendence) {
  constexpr int32 places = 10;
  stars.fill(std::min(transcendence, places), [&](Star& star, int i) {
    star.image->setSprite("UI_Item",
                          i < transcendence - places ? "icon_itemicon_star_1" : "icon_itemicon_star");
  });
}

COMPONENT(StarRow)
