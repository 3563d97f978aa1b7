#include "ui/shop/DrawTable.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "app/Items.h"
#include "app/SoundManager.h"
#include "engine/Templates.h"

namespace {

// In seconds.
constexpr float firstTurn = 0.3f, allTurns = 0.9f, longestGap = 0.16f, turnTime = 0.2f;
constexpr float suspense = 0.25f, rareSuspense = 1.1f;

// How many cards are in a row, and how large they are. The fewer cards there are, the larger they are.
struct Spread {
  std::size_t mostCards, columns;
  float scale;
};
constexpr Spread spreads[] = {{4, 4, 1.5f}, {6, 3, 1.5f}, {12, 4, 1.4f}, {24, 6, 1}, {SIZE_MAX, 8, 0.8f}};
constexpr float cardPitch = 150;

const Spread& spreadFor(std::size_t cards) {
  return *std::ranges::find_if(spreads, [&](const Spread& spread) { return cards <= spread.mostCards; });
}

}  // namespace

void DrawTable::layOut(std::vector<Prize> prizes, bool open) {
  prizes_ = std::move(prizes);
  dealt_ = 0;
  age_ = 0;
  itemList.fill(0, [](Card&, int) {});
  showcase->setActive(false);
  waiting->setActive(true);
  goddess->setActive(true);
  turnsAt_.assign(prizes_.size(), -turnTime);
  if (prizes_.empty()) return;

  std::vector<std::size_t> order(prizes_.size());
  std::iota(order.begin(), order.end(), 0);
  std::ranges::stable_sort(order, {}, [this](std::size_t i) { return prizes_[i].slot.grade; });
  best_ = order.back();
  if (open) return;
  const float gap = std::min(longestGap, allTurns / static_cast<float>(order.size()));
  for (std::size_t i = 0; i < order.size(); ++i) turnsAt_[order[i]] = firstTurn + gap * static_cast<float>(i);
  turnsAt_[best_] += prizes_[best_].rare ? rareSuspense : suspense;
}

bool DrawTable::dealNext() {
  if (dealt_ == prizes_.size()) return false;
  Card& card = itemList[dealt_];
  card.face->show(prizes_[dealt_].slot);
  card.face->node().setActive(false);
  card.node().setActive(true);
  place(card, dealt_);
  animate(card, dealt_);
  ++dealt_;
  return true;
}

// Each row of cards is centred.
void DrawTable::place(Card& card, std::size_t index) const {
  const Spread& spread = spreadFor(prizes_.size());
  const std::size_t line = index / spread.columns, lines = (prizes_.size() - 1) / spread.columns + 1;
  const std::size_t inLine = std::min(spread.columns, prizes_.size() - line * spread.columns);
  auto fromMiddle = [](std::size_t place, std::size_t places) {
    return static_cast<float>(place) - static_cast<float>(places - 1) / 2;
  };
  card.node().position =
      Vec2{fromMiddle(index % spread.columns, inLine), -fromMiddle(line, lines)} * cardPitch * spread.scale;
}

void DrawTable::frame() {
  age_ += delta();
  rays->node().rotation = age_ * -24;
  for (std::size_t i = 0; i < dealt_; ++i) animate(itemList[i], i);
}

// A card turns around by becoming narrow and wide again. Before that, a rare card shakes.
void DrawTable::animate(Card& card, std::size_t index) {
  const Prize& prize = prizes_[index];
  const float turned = std::clamp((age_ - turnsAt_[index]) / turnTime, 0.f, 1.f);
  const bool faceUp = turned >= 0.5f, trembles = prize.rare && !faceUp;
  card.node().scale = Vec2{std::abs(1 - 2 * turned), 1} * spreadFor(prizes_.size()).scale;
  card.node().rotation = trembles ? std::sin(age_ * 40) * age_ * 5 : 0;
  card.shine->setActive(prize.rare);
  card.back->setActive(!faceUp);
  if (!faceUp || card.face->node().active()) return;

  card.face->node().setActive(true);
  if (!prize.slot.effect.empty()) CreateEffectFromObjectPool(card.face->node(), prize.slot.effect, 1.2);
  if (index == best_) holdUpBest();
}

void DrawTable::holdUpBest() {
  waiting->setActive(false);
  const auto& [slot, isRare] = prizes_[best_];
  if (slot.grade == ItemGrade::GRADE_None) return;  // the results have no grades, so none is the best
  best->show({.icon = slot.icon, .grade = slot.grade});
  bestName->setText(slot.name);
  rays->tint = GetGradeColor(slot.grade);
  rare->setActive(isRare);
  goddess->setActive(false);
  showcase->setActive(true);
  SoundManager::Instance->PlaySFX(isRare ? "SOUND_SFX_FANFARE" : "SOUND_EFFECT_GET_ITEM");
}

COMPONENT(DrawTable)
