#include "ui/guild/PointsButton.h"

#include "app/Amounts.h"
#include "engine/Templates.h"

void PointsButton::setPrice(int64 points, int64 owned) {
  value->setText(amountText(static_cast<double>(points)));
  value->color = owned < points ? Color::rgb(0xff7a80) : Color();
}

COMPONENT(PointsButton)
