// A change of the player's state, with its price and its consequences. A rule is plain code on a Change:
//
//   void PlayerTraining::CompleteTraining(int32 id, int64 cost) {
//     Change change;
//     if (!change.pay(diamonds(cost))) return;         // false: the player has seen what is missing
//     store().UpdateTraining(id, ...);
//     change.quest(AchievementDataId::PERMANENT_HERO_TRAINING)
//         .tutorial(TutorialQuestType::TRAINING)
//         .title(TitleGroup::TRAINING)
//         .raise(Player::OnTrainingCompleted);
//   }
//
// Money, items and records change at once. Everything that follows from them waits for the end of the
// outermost Change and happens once, even if several rules have called each other: quests are counted
// (several counts of one quest are added up first), titles and the guide's quest are checked, bonuses are
// calculated again, views and red dots are marked as out of date, and each event is raised, in the order of
// the calls. Finally, the state is uploaded if a rule has called upload().
//
// Rules without consequences need a Change, too: without it, the screens may show the new state up to a
// second too late.
//
// If the server refuses a request, what its Change has taken is given back:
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

// The payment for one action: prices and uses of quotas. If the action fails, Deposits gives the payment back
// exactly once, even if the game is killed meanwhile.
struct Receipt {
  struct Use {
    ContentQuotaType type;
    int32 subType;
    DateTime chargingTime;  // if the quota has been refilled since then, the use isn't given back
  };
  std::vector<Price> prices;
  std::vector<Use> uses;

 private:
  friend class Deposits;
  void giveBack() const;
};

class Change {
 public:
  inline static Event<const Price&> OnPaid;  // raised for each price as soon as it is taken

  Change();
  ~Change();
  Change(const Change&) = delete;

  // Takes the whole price, or takes nothing and shows a toast that says what is missing. To refuse without a
  // toast, check `price.canPay()` first.
  bool pay(const Price& price);
  // Takes one use of a quota. Returns false if none is left.
  bool use(ContentQuotaType type, int32 subType);
  // Returns everything that was taken by this rule and by the rules that it has called.
  const Receipt& receipt() const { return receipt_; }

  // The consequences of the change. `achievement` is an id in the achievement table.
  Change& quest(int32 achievement, int64 count = 1);
  Change& quest(AchievementDataId achievement, int64 count = 1) {
    return quest(static_cast<int32>(achievement), count);
  }
  Change& tutorial(TutorialQuestType type, int64 count = 1);
  Change& title(TitleGroup group);
  Change& recount();  // a bonus has changed
  Change& upload();   // uploads the state after the change

  template <class... Args>
  Change& raise(Event<Args...>& event, std::type_identity_t<Args>... args) {
    if (event.hasListeners()) add(std::make_unique<Raise<Args...>>(event, args...));
    return *this;
  }
  // Raises an event with a result, for example a reward. Unlike raise(), it raises the event again for an
  // equal result.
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
  // An event that will be raised at the end of the change. raise() drops equal calls if all their values are
  // numbers or enumerators. Calls with other values, such as rewards, are all raised.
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
  // Everything that waits for the end of the outermost Change.
  struct Waiting;

  Change& add(std::unique_ptr<Call> call);  // does nothing if an equal call is waiting
  Change& append(std::unique_ptr<Call> call);
  Waiting& waiting();
  void commit();

  inline static Change* innermost_ = nullptr;
  Change* outer_;
  std::unique_ptr<Waiting> waiting_;  // only for the outermost Change
  Receipt receipt_;
};
