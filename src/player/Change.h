// One change of the player's state, from what it costs to what it leads to. A rule is plain code on a Change:
//
//   void PlayerTraining::CompleteTraining(int32 id, int64 cost) {
//     Change change;
//     if (!change.pay(diamonds(cost))) return;         // the player has been told what is missing
//     store().UpdateTraining(id, ...);
//     change.quest(AchievementDataId::PERMANENT_HERO_TRAINING)
//         .tutorial(TutorialQuestType::TRAINING)
//         .title(TitleGroup::TRAINING)
//         .raise(Player::OnTrainingCompleted);
//   }
//
// Money, items and records change at once. What follows from them waits for the end of the outermost Change,
// however many rules have called one another by then, and happens once: quests are counted (each with the sum
// of its steps), titles and the guide's quest are checked, bonuses are calculated again, views and red dots
// are marked as out of date, and each event is raised, in the order of the calls. Last of all the state is
// uploaded, if the rule wants that.
//
// A rule that nothing follows from begins a Change as well: without one, the screens don't show what it has
// done before the next second.
//
// A request to the server gives back what its Change has taken when the server refuses it:
//
//   if (!isConnected()) return;
//   Change change;
//   if (change.pay(price)) send(BuyGuildShopItemReqPacket{id}, change.receipt());    // see Deposits.h
#pragma once

#include <functional>
#include <memory>
#include <tuple>
#include <type_traits>
#include <vector>

#include "base/DateTime.h"
#include "base/Event.h"
#include "player/Price.h"
#include "player/quests/TitleGroup.h"

// What was taken for something. Only Deposits gives it back: once, even if the game is killed before that.
struct Receipt {
  struct Use {
    ContentQuotaType type;
    int32 subType;
    DateTime chargingTime;  // counted anew since then, it is not given back
  };
  std::vector<Price> prices;
  std::vector<Use> uses;

 private:
  friend class Deposits;
  void giveBack() const;
};

class Change {
 public:
  inline static Event<const Price&> OnPaid;  // each price, as soon as it is taken

  Change();
  ~Change();
  Change(const Change&) = delete;

  // All of the price, or nothing and a toast that tells what is missing. A rule that refuses in silence asks
  // `price.canPay()` before.
  bool pay(const Price& price);
  // Uses something once that may be done so many times. Nothing happens when no use is left.
  bool use(ContentQuotaType type, int32 subType);
  // What this rule has taken, with the rules that it called.
  const Receipt& receipt() const { return receipt_; }

  // What follows. Numbers of achievements are those of their table.
  Change& quest(int32 achievement, int64 count = 1);
  Change& quest(AchievementDataId achievement, int64 count = 1) {
    return quest(static_cast<int32>(achievement), count);
  }
  Change& tutorial(TutorialQuestType type, int64 count = 1);
  Change& title(TitleGroup group);
  Change& recount();  // some bonus has changed
  Change& upload();   // must not be lost: doesn't wait for the next upload

  template <class... Args>
  Change& raise(Event<Args...>& event, std::type_identity_t<Args>... args) {
    return add(std::make_unique<Raise<Args...>>(event, args...));
  }
  // The same for results, of which each is told, equal or not.
  template <class... Args>
  Change& report(Event<Args...>& event, std::type_identity_t<Args>... args) {
    return append(std::make_unique<Raise<Args...>>(event, args...));
  }

 private:
  struct Call {
    virtual ~Call() = default;
    virtual void run() = 0;
    virtual bool same(const Call& other) const = 0;
  };
  // An event is raised once, or once for each set of plain values. Results with rewards are all told.
  template <class... Args>
  struct Raise : Call {
    static constexpr bool plain = (std::is_scalar_v<std::remove_cvref_t<Args>> && ...);
    Event<Args...>& event;
    std::tuple<std::remove_cvref_t<Args>...> args;

    Raise(Event<Args...>& event, const std::remove_cvref_t<Args>&... args) : event(event), args(args...) {}
    void run() override {
      std::apply([this](const auto&... args) { event(args...); }, args);
    }
    bool same(const Call& call) const override {
      if constexpr (plain) {
        auto* other = dynamic_cast<const Raise*>(&call);
        return other && &other->event == &event && other->args == args;
      }
      return false;
    }
  };
  // What waits for the end of the outermost Change.
  struct Waiting;

  Change& add(std::unique_ptr<Call> call);  // unless the same is waiting
  Change& append(std::unique_ptr<Call> call);
  Waiting& waiting();
  void commit();

  inline static Change* innermost_ = nullptr;
  Change* outer_;
  std::unique_ptr<Waiting> waiting_;  // of the outermost
  Receipt receipt_;
};
