#include <algorithm>

#include "engine/Engine.h"
#include "player/Change.h"
#include "widgets/PriceButton.h"
#include "workshop/Watchers.h"

PriceWatch::PriceWatch(Engine& engine)
    : engine_(engine),
      touched_(engine.input.touched.subscribe([this](Vec2 point) { pressed(point); })),
      payments_(Change::OnPaid.subscribe([this](const Price& price) { paid(price); })),
      frames_(engine.beforeSteps.subscribe([this] { compare(); })) {}

void PriceWatch::pressed(Vec2 point) {
  compare();
  button_ = engine_.input.answering(point);
  isOver_ = false;
}

// Most buttons take it when the finger leaves them, and some show another price as soon as it is paid.
void PriceWatch::paid(const Price& price) {
  if (isOver_ || !button_) return;
  const auto* button = button_->node().get<PriceButton>();
  if (!button) return;
  if (taken_.empty()) shown_ = button->price();
  auto same = std::ranges::find_if(taken_, [&](const Price& known) {
    return known.currency == price.currency && known.itemId == price.itemId;
  });
  if (same == taken_.end())
    taken_.push_back(price);
  else
    same->amount += price.amount;
}

void PriceWatch::compare() {
  if (taken_.empty()) return;
  isOver_ = true;
  const std::vector<Price> taken = std::exchange(taken_, {});
  if (std::ranges::count(taken, shown_)) return;
  logError("{} shows {} {} {} and takes {} {} {}", button_ ? button_->node().path() : "a button that is gone",
           shown_.amount, nameOf(shown_.currency), shown_.itemId, taken[0].amount, nameOf(taken[0].currency),
           taken[0].itemId);
}
