// What the player has paid for and not yet got: the prize of a game, the follower whom he may choose. He gets
// it once, however the screen is left, also when the whole program ends. If that is killed, what he has
// paid comes back.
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

  // One that is still open is settled first.
  void place(const Receipt& paid, std::function<void()> payOut);
  void place(std::function<void()> payOut);  // for a fight, whose entry is kept already
  void settle();
  bool isOpen() const { return payOut_ != nullptr; }

 private:
  std::function<void()> payOut_;
  int64 deposit_ = 0;  // of what was paid
  Subscription quitting_;
};
