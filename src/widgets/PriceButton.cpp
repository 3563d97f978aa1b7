#include "widgets/PriceButton.h"

#include <algorithm>

#include "app/Amounts.h"
#include "app/DataGame.h"
#include "app/Items.h"
#include "engine/Templates.h"

void PriceButton::bind() {
  View::bind();
  float left = icon->node().position.x - icon->node().size().x / 2;
  float right = value->node().position.x + value->node().size().x / 2;
  middle_ = {(left + right) / 2, value->node().position.y};
  value->style().align.x = 0;
}

void PriceButton::setPrice(const RewardData& price) {
  if (price.Value <= 0) return setPrice(GetText("TEXT_FREE"));
  icon->setSprite(GetItemIconSprite(price.ItemType, price.DataId));
  value->setText(amountText(price.Value));
  dirty();
}

void PriceButton::setPrice(std::string_view text) {
  icon->setSprite(nullptr);
  value->setText(text);
  dirty();
}

void PriceButton::redraw() {
  float picture = icon->sprite() ? icon->node().size().x + 6 : 0, box = value->node().size().x;
  float left = middle_.x - (picture + std::min(value->preferredSize().x, box)) / 2;
  float height = name->text().empty() ? 7 : middle_.y;  // alone in the middle of the button's face
  icon->node().position = {left + icon->node().size().x / 2, height};
  value->node().position = {left + picture + box / 2, height};
}

COMPONENT(PriceButton)
