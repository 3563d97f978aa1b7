// A prize that the player has paid for and not received yet, for example in a game or a recruitment. It is
// given exactly once, however the screen or the program is closed. If the program is killed, the payment is
// given back at the next login.
//
//   stake_.place(change.receipt(), [this] { player().GiveMonsterRaceReward(rank()); });
//   void OnDeactivated() override { stake_.settle(); }
#pragma once

#include <functional>

#include "base/Event.h"
#include "base/Types.h"

struct Receipt;

class Stake {
 public:
  Stake();
  Stake(const Stake&) = delete;

  // Keeps the prize until settle() gives it to the player. If an earlier prize is still open, the player gets
  // it first.
  void place(const Receipt& paid, std::function<void()> payOut);
  void place(std::function<void()> payOut);  // for a fight, whose entry is already in Deposits
  void settle();
  bool isOpen() const { return payOut_ != nullptr; }

 private:
  std::function<void()> payOut_;
  int64 deposit_ = 0;  // number of the payment in Deposits
  Subscription quitting_;
};
