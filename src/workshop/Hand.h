// The scripted player's hand. It only taps what a person can see, scrolls to it if needed, and confirms
// messages, results and prices. It ignores widgets that are missing or too expensive:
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

  // Taps the widget, and doesn't close the windows that this opens. Returns false if it can't be tapped, for
  // example because it is covered. If the press costs or gives something, the finger stays down for
  // `heldSeconds`.
  bool tap(std::string_view path);
  bool tap(const Node& widget, double heldSeconds = 0);
  // Taps these widgets in order, starting on the main screen. They are separated by spaces. Returns false if
  // one of them can't be reached.
  bool go(std::string_view way);
  // Taps the widget, and closes all windows that this opens.
  bool press(std::string_view path);
  // Taps each widget with this name, for up to `rounds` rounds, as long as that costs or gives something.
  void spend(std::string_view path, int rounds = asOftenAsItHelps, double heldSeconds = 0);
  // Taps each widget with this name, calls `there`, and closes the windows that the tap has opened.
  void visitEach(std::string_view path, const std::function<void()>& there, double heldSeconds = 0);
  void type(std::string_view path, std::string_view text) { script_.type(path, text); }
  bool answer();  // confirms a message, result or price; false if none is open

  // Waits until the challenge that the last tap has started is over, and confirms its windows. Returns false
  // if no challenge begins.
  bool fight();
  void goHome();

  // Calls `something`. As soon as `enough` returns true, the hand only confirms and closes windows for the
  // rest of this call.
  void doUntil(std::function<bool()> enough, const std::function<void()>& something);
  bool hasEnough() const;

  // The text of the game's last toast. The scripted player empties it before each quest.
  std::string told;

  // Buttons aren't tapped while the player has no more diamonds than this. 0: no limit.
  int64 diamondsKept = 0;

  // The name under which the taps are entered in the ledger.
  std::string_view system = "GUIDE";

 private:
  std::optional<Vec2> reach(const Node& node);
  bool touch(const Node& widget, double heldSeconds = 0);
  bool answersUntil(const std::function<bool()>& condition);
  void closeDownTo(int windows);

  Script script_;
  std::function<bool()> isOver_, enough_;
  Ledger& ledger_;
  bool helped_ = false;  // the last tap has cost or given something
};
