// The scripted player's hand. It only taps what a person sees, scrolls to it if need be, answers what opens
// by itself, and shrugs at what isn't there or can't be paid:
//
//   if (hand.go("btnMainMenu GROWTH GROWTH_MEDAL")) hand.spend("actionBtn");
//   hand.goHome();
//
// Widgets are named as in a Script.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "workshop/Script.h"

class Ledger;

class Hand {
 public:
  static constexpr int asOftenAsItHelps = 40;

  Hand(Script script, std::function<bool()> isOver, Ledger& ledger)
      : script_(script), isOver_(std::move(isOver)), ledger_(ledger) {}

  bool isOver() const { return isOver_(); }
  bool sees(std::string_view path) const { return script_.find(path) != nullptr; }
  void wait(double seconds);

  // Leaves open what the tap has opened. False when the widget isn't there, is covered or can't be pressed.
  // His finger stays for so long if its press alone costs or brings something.
  bool tap(std::string_view path);
  bool tap(const Node& widget, double heldSeconds = 0);
  // From the main screen along these widgets, with spaces between them; false where the way ends early.
  bool go(std::string_view way);
  // Taps, and sees through whatever that opens.
  bool press(std::string_view path);
  // Each widget of that name in turn, for so many rounds while that costs or brings something.
  void spend(std::string_view path, int rounds = asOftenAsItHelps, double heldSeconds = 0);
  // Opens each widget of that name, does something there, and comes back.
  void visitEach(std::string_view path, const std::function<void()>& there, double heldSeconds = 0);
  void type(std::string_view path, std::string_view text) { script_.type(path, text); }
  bool answer();  // what has opened by itself; false when nothing has

  // The last tap has asked for a challenge: sees it through to its reward. False when none begins.
  bool fight();
  void goHome();

  // Does something, but begins nothing new once he has `enough`.
  void doUntil(std::function<bool()> enough, const std::function<void()>& something);
  bool hasEnough() const;

  // What the game has told him last in a toast; empty when he begins anew.
  std::string told;

  // No tap is made for a price while he has no more diamonds than these.
  int64 diamondsKept = 0;

  // Under which his taps are entered in the ledger.
  std::string_view system = "GUIDE";

 private:
  std::optional<Vec2> reach(const Node& node);
  bool touch(const Node& widget, double heldSeconds = 0);
  bool answersUntil(const std::function<bool()>& condition);
  void closeDownTo(int windows);

  Script script_;
  std::function<bool()> isOver_, enough_;
  Ledger& ledger_;
  bool helped_ = false;  // the last tap has cost or brought something
};
