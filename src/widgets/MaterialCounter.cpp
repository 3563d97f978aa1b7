#include "widgets/MaterialCounter.h"

#include "app/Amounts.h"
#include "app/Items.h"
#include "base/Format.h"
#include "engine/Templates.h"

void MaterialCounter::show(ItemType type, int32 dataId, double needed) {
  icon->setSprite(GetItemIconSprite(type, dataId));
  needed_ = needed;
  dirty();
}

void MaterialCounter::redraw() {
  if (!have) return;
  const double count = have();
  const std::string owned = amountText(count);
  text->setText(needed_ <= 0
                    ? owned
                    : formatText("<color={0}>{1}</color> / {2}", count >= needed_ ? "#7dffa0" : "#ff7a80",
                                 owned, amountText(needed_)));
}

COMPONENT(MaterialCounter)
