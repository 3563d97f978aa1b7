#include <algorithm>

#include "app/Amounts.h"
#include "app/PopupManager.h"
#include "engine/Engine.h"
#include "engine/widgets/Label.h"
#include "widgets/PriceButton.h"
#include "workshop/Watchers.h"

namespace {

std::string textsAround(const Node& button) {
  const auto* window = button.above<StackPopup>();
  std::string texts;
  (window ? window->node() : button).eachBelow<Label>([&](const Label& label) {
    if (label.isShown()) texts += label.text() + "\n";
  });
  return texts;
}

// Returns whether the texts contain this amount as a whole number, not as a part of another one.
bool names(std::string_view texts, const std::string& amount) {
  auto isDigit = [&](std::size_t at) { return at < texts.size() && texts[at] >= '0' && texts[at] <= '9'; };
  for (std::size_t at = texts.find(amount); at != texts.npos; at = texts.find(amount, at + 1))
    if (!isDigit(at - 1) && !isDigit(at + amount.size())) return true;
  return false;
}

}  // namespace

PriceWatch::PriceWatch(Engine& engine)
    : engine_(engine),
      touched_(engine.input.touched.subscribe([this](Vec2 point) { pressed(point); })),
      payments_(Change::OnPaid.subscribe([this](const Price& price) { paid(price); })),
      frames_(engine.beforeSteps.subscribe([this] { compare(); })) {}

void PriceWatch::pressed(Vec2 point) {
  compare();
  button_ = engine_.input.answering(point);
  texts_ = button_ ? textsAround(button_->node()) : "";
  isOver_ = false;
}

// Notes a payment. The button's price is read at the first payment, because some buttons show another price
// directly afterwards.
void PriceWatch::paid(const Price& price) {
  if (isOver_ || !button_) return;
  const auto* button = button_->node().get<PriceButton>();
  if (taken_.empty()) shown_ = button ? std::optional(button->price()) : std::nullopt;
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
  const std::string place = button_ ? button_->node().path() : "a button that is gone";
  if (!shown_) {
    for (const Price& price : taken)
      if (!names(texts_, amountText(price.amount)) && !names(texts_, numberText(price.amount, "")))
        logError("{} takes {} {} {} without showing the price", place, price.amount, nameOf(price.currency),
                 price.itemId);
  } else if (!std::ranges::count(taken, *shown_)) {
    logError("{} shows {} {} {} and takes {} {} {}", place, shown_->amount, nameOf(shown_->currency),
             shown_->itemId, taken[0].amount, nameOf(taken[0].currency), taken[0].itemId);
  }
}
