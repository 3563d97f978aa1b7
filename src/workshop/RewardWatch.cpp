#include <cmath>

#include "engine/Engine.h"
#include "net/BinaryLog.h"
#include "player/PlayerAccess.h"
#include "player/account/PostOffice.h"
#include "workshop/Watchers.h"

namespace {

// Returns whether killed monsters give this reward without raising OnRewardDropped. If so, the player may get
// more in a frame than the screen has shown.
bool isHunted(ItemType type, int32 id) {
  const ShopData* stall = tables().GetShopDatas(ShopType::SHOP_EVENT_ITEM).row(0);
  const GroceryData* essence = tables().GetGroceryData("ITEM_WILD_ESSENCE");
  return type == ItemType::GOLD || (type == ItemType::GROCERY &&
                                    ((stall && stall->PriceDataId == id) || (essence && essence->Id == id)));
}

}  // namespace

RewardWatch::RewardWatch(Engine& engine) {
  auto hear = [this](auto& event, auto handler) { subscriptions_.push_back(event.subscribe(handler)); };
  hear(Player::OnRewardTold, [this](const RewardData& reward) {
    // If two toasts have the same text, only one is shown.
    if (words_.insert({reward.ItemType, reward.DataId, reward.Value}).second) note(&Told::toast, reward);
  });
  hear(Player::OnRewardTaken, [this](const RewardData& reward) { note(&Told::flight, reward); });
  hear(Player::OnItemAcquired, [this](const std::vector<RewardData>& rewards) {
    for (const RewardData& reward : rewards) note(&Told::window, reward);
  });
  auto noteBoth = [this](auto, const RewardData& first, const RewardData& second) {
    note(&Told::window, first), note(&Told::window, second);
  };
  hear(Player::OnDungeonResult, noteBoth);
  hear(Player::OnDevilsWorldResult, noteBoth);
  hear(Player::OnRelicWarResult, [this](double, const RewardData& reward) { note(&Told::window, reward); });

  hear(Player::OnRewardDropped,
       [this](const RewardData& reward, int64) { drops_[kindOf(reward)] += reward.Value; });
  hear(Change::OnPaid, [this](const Price& price) {
    if (price.currency == ItemType::GOLD) goldPaid_ += price.amount;
  });
  hear(engine.input.touched, [this, &engine](Vec2 point) {
    const TouchArea* button = engine.input.answering(point);
    pressed_ = button ? button->node().path() : "nothing";
  });
  // Ignores the reward for time away, which has its own window.
  hear(BinaryLog::OnTimeAway, [this](DateTime) { state_ = nullptr; });
  hear(engine.beforeSteps, [this] { compare(); });
}

void RewardWatch::note(double Told::*place, const RewardData& reward) {
  using enum ItemType;
  const bool isCounted = reward.ItemType == GOLD || reward.ItemType == DIAMOND || reward.ItemType == GROCERY;
  if (isCounted && reward.Value > 0) told_[kindOf(reward)].*place += reward.Value;
}

// Returns amounts that grow by exactly what the player gains. For diamonds and materials, the saved state
// counts everything that was ever gained. For gold, this is what the player owns, plus what they have paid so
// far.
RewardWatch::Amounts RewardWatch::everGained() const {
  Amounts all{{{ItemType::GOLD, 0}, account().Gold + goldPaid_}};
  if (const auto* log = store().ItemList.find(ItemType::ITEM_LOG))
    for (const auto& [id, entry] : *log)
      all[{id == 0 ? ItemType::DIAMOND : ItemType::GROCERY, id}] = static_cast<double>(entry->Count);
  return all;
}

void RewardWatch::compare() {
  words_.clear();  // the same toast counts again in later frames
  Amounts now = everGained();
  // If a login has replaced the state, the comparison starts again with the new amounts.
  if (std::exchange(state_, &store()) != &store()) before_ = now, told_.clear();
  // Skips the comparison while the content of a mail is requested. Some prizes come in a mail: the screen
  // shows them at once, but the player gets them when the mail's content arrives.
  auto isUnderway = [](const auto& mail) { return PostOffice::Instance->isClaimed(*mail); };
  if (std::ranges::any_of(store().GetAllMail(), isUnderway)) return;
  for (const auto& [kind, told] : std::exchange(told_, {})) {
    const double gained = now[kind] - before_[kind] - drops_[kind];
    // The screens round gold to whole numbers.
    auto isRight = [&](double amount) {
      const double tolerance = 0.5 + amount * 1e-9;
      return amount <= 0 || (amount < gained + tolerance &&
                             (isHunted(kind.first, kind.second) || amount > gained - tolerance));
    };
    // A window may repeat the amount of a toast, or show a further amount that is added to it. A flying
    // reward shows no amount, so the player may get more than it stands for.
    const bool isTrue = (isRight(told.toast) && isRight(told.window)) || isRight(told.toast + told.window);
    if (isTrue && (told.flight < gained || isRight(told.flight))) continue;
    logError("{} {} {} were shown, but the player got {}, after a tap on {}",
             isTrue                ? told.flight
             : isRight(told.toast) ? told.window
                                   : told.toast,
             nameOf(kind.first), kind.second, gained, pressed_);
  }
  drops_.clear();
  before_ = std::move(now);
}
