#include <cmath>

#include "engine/Engine.h"
#include "player/Rules.h"
#include "player/account/PostOffice.h"
#include "workshop/Watchers.h"

RewardWatch::RewardWatch(Engine& engine) {
  auto hear = [this](auto& event, auto handler) { subscriptions_.push_back(event.subscribe(handler)); };
  hear(Player::OnRewardTold, [this](const RewardData& reward) {
    // Of two toasts with the same words one is seen.
    if (words_.insert({reward.ItemType, reward.DataId, reward.Value}).second) note(toasts_, reward);
  });
  hear(Player::OnRewardTaken, [this](const RewardData& reward) { note(flights_, reward); });
  hear(Player::OnItemAcquired, [this](const std::vector<RewardData>& rewards) {
    for (const RewardData& reward : rewards) note(windows_, reward);
  });
  hear(Player::OnDungeonResult, [this](int32, const RewardData& first, const RewardData& second) {
    note(windows_, first), note(windows_, second);
  });
  hear(Player::OnDevilsWorldResult, [this](double, const RewardData& first, const RewardData& second) {
    note(windows_, first), note(windows_, second);
  });
  hear(Player::OnRelicWarResult, [this](double, const RewardData& reward) { note(windows_, reward); });

  hear(Player::OnRewardDropped, [this](const RewardData& reward, int64) { note(drops_, reward); });
  hear(Change::OnPaid, [this](const Price& price) {
    if (price.currency == ItemType::GOLD) goldPaid_ += price.amount;
  });
  hear(engine.beforeSteps, [this] { compare(); });
}

void RewardWatch::note(Amounts& amounts, const RewardData& reward) {
  amounts[{reward.ItemType, reward.DataId}] += reward.Value;
}

// Of diamonds and groceries the state has a log.
RewardWatch::Amounts RewardWatch::everGained() const {
  Amounts all{{{ItemType::GOLD, 0}, account().Gold + goldPaid_}};
  if (const auto* log = store().ItemList.find(ItemType::ITEM_LOG))
    for (const auto& [id, entry] : *log)
      all[{id == 0 ? ItemType::DIAMOND : ItemType::GROCERY, id}] = static_cast<double>(entry->Count);
  return all;
}

void RewardWatch::compare() {
  Amounts now = everGained();
  if (std::exchange(state_, &store()) != &store())
    before_ = now, toasts_ = flights_ = windows_ = {};  // a login
  // What the server gives is shown with its answer, and comes out of a letter a moment later.
  auto isUnderway = [](const auto& mail) { return PostOffice::Instance->isClaimed(*mail); };
  if (std::ranges::any_of(store().GetAllMail(), isUnderway)) return;
  for (Amounts* told : {&toasts_, &flights_, &windows_})
    for (const auto& [kind, amount] : std::exchange(*told, {})) {
      if (amount <= 0 || !now.contains(kind)) continue;
      const double gained = now[kind] - before_[kind] - drops_[kind];
      const double tolerance = 0.5 + amount * 1e-9;  // gold is given in whole pieces
      // What flies to the purse is an offer's reward, to which a bonus may add.
      if (amount < gained + tolerance && (told == &flights_ || amount > gained - tolerance)) continue;
      logError("{} {} {} were shown, and {} came", amount, nameOf(kind.first), kind.second, gained);
    }
  drops_.clear();
  words_.clear();
  before_ = std::move(now);
}
