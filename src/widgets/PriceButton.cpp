#include "widgets/PriceButton.h"

#include <algorithm>

#include "app/DataGame.h"
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/Player.h"

void PriceButton::bind() {
  View::bind();
  float left = icon->node().position.x - icon->node().size().x / 2;
  float right = value->node().position.x + value->node().size().x / 2;
  middle_ = {(left + right) / 2, value->node().position.y};
  nameHeight_ = name->node().position.y;
  value->style().align.x = 0;
  ink_ = value->color;
}

void PriceButton::setPrice(const Price& price) {
  if (price.isFree()) return setPrice(GetText("TEXT_FREE"));
  price_ = price;
  icon->setSprite(GetItemIconSprite(price.currency, price.itemId));
  value->setText(written(price.amount));
  dirty();
}

void PriceButton::setPrice(std::string_view text) {
  price_ = {};
  icon->setSprite(nullptr);
  value->setText(text);
  dirty();
}

void PriceButton::frame() {
  const bool tooPoor = Player::Instance && Player::Instance->ConnectSuccessReceived() && !price_.canPay();
  const bool lightInk = ink_ == Color();
  value->color = tooPoor ? Color::rgb(lightInk ? 0xff9a9e : 0xc4202c) : ink_;
}

void PriceButton::redraw() {
  float picture = icon->sprite() ? icon->node().size().x + 6 : 0, box = value->node().size().x;
  float left = middle_.x - (picture + std::min(value->preferredSize().x, box)) / 2;
  // If the button has only a name or only a price, that text is shown at this height.
  const float face = (nameHeight_ + middle_.y) / 2;
  const float height = name->text().empty() ? face : middle_.y;
  name->node().position.y = value->text().empty() ? face : nameHeight_;
  icon->node().position = {left + icon->node().size().x / 2, height};
  value->node().position = {left + picture + box / 2, height};
}

COMPONENT(PriceButton)
