// What the player has paid for and not yet got: the prize of a game, the spoils of a challenge. He gets it
// once, however the screen is left, also when the whole program ends.
//
//   stake_.place([this] { player().GiveMonsterRaceReward(rank()); });
//   void OnDeactivated() override { stake_.settle(); }
#pragma once

#include <functional>

#include "base/Event.h"

class Stake {
 public:
  Stake();
  Stake(const Stake&) = delete;

  void place(std::function<void()> payOut);  // one that is still open is settled first
  void settle();
  bool isOpen() const { return payOut_ != nullptr; }

 private:
  std::function<void()> payOut_;
  Subscription quitting_;
};
