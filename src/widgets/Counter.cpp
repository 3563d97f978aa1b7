/*
 * Polls its value in each frame, but touches the label only after a change.
 */
#include "widgets/Counter.h"

#include "engine/Templates.h"
#include "engine/widgets/Label.h"

void Counter::frame() {
  if (!value) return;
  double now = value();
  if (shown_ == now) return;
  shown_ = now;
  if (auto* label = node().below<Label>()) label->setText(written(now));
}

COMPONENT(Counter)
