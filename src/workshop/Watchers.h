// What is watched while the monkey or the scripted player plays: that the screens say what is true. A find is
// an error line, at which both stop.
//
//   Watchers watchers(shell.engine);
//
// They hear events and look at widgets. The game doesn't know them, and nobody else pays for them.
#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <tuple>
#include <vector>

#include "base/Event.h"
#include "engine/Geometry.h"
#include "engine/Living.h"
#include "player/Price.h"
#include "records/RewardData.h"

class Engine;
class PropertyStorage;
class TouchArea;

// A redraw changes nothing: soon after each press time stands still for a moment, and all views are redrawn.
// Every text, lock, button, picture and place has to stay as it was, and nothing may begin to move.
class RedrawWatch {
 public:
  explicit RedrawWatch(Engine& engine);

  // Looks without a press, as soon as the screen is at rest. isLooking() tells when that is over.
  void look();
  bool isLooking() const { return due_ > 0; }

 private:
  struct Seen {
    Weak<const Node> node;
    std::string state;  // of a text, a button or a lock
    std::string look;   // place, picture and clip
  };

  static void collect(const Node& node, std::vector<Seen>& seen);
  std::vector<Seen> see() const;
  void beginFrame();
  void endFrame();
  void compare(const std::vector<Seen>& before) const;

  Engine& engine_;
  double due_ = 0;  // game time at which to look; 0: nothing was pressed
  double scale_ = 1;
  enum { Runs, Stops, StandsStill } time_ = Runs;
  std::vector<Seen> seen_;  // in the last frame
  int frames_ = 0;          // since time stands still
  double lastFrame_ = 0;    // when it was; in a frame that waits for the server nothing is drawn anew
  Subscription touched_, beginnings_, drawings_;
};

// Shown is taken: a press costs what stood on its button, or else somewhere in its window. What a held button
// takes later is left out.
class PriceWatch {
 public:
  explicit PriceWatch(Engine& engine);

 private:
  void pressed(Vec2 point);
  void paid(const Price& price);
  void compare();

  Engine& engine_;
  Weak<const TouchArea> button_;
  bool isOver_ = true;  // what the last press costs at once has been paid
  std::string texts_;   // of the window, when it was pressed
  std::optional<Price> shown_;
  std::vector<Price> taken_;
  Subscription touched_, payments_, frames_;
};

// Shown is given: the amounts that a toast, a window or a reward on its way to the purse names are those that
// the player has gained in the same frame.
class RewardWatch {
 public:
  explicit RewardWatch(Engine& engine);

 private:
  using Kind = std::pair<ItemType, int32>;
  using Amounts = std::map<Kind, double>;
  struct Told {
    double toast = 0, window = 0, flight = 0;
  };

  static Kind kindOf(const RewardData& reward) { return {reward.ItemType, reward.DataId}; }
  void note(double Told::*place, const RewardData& reward);
  Amounts everGained() const;
  void compare();

  std::map<Kind, Told> told_;
  std::set<std::tuple<ItemType, int32, double>> words_;  // of the toasts
  Amounts drops_;                                        // which are told on the field
  Amounts before_;                                       // all that was ever gained, when the frame began
  const PropertyStorage* state_ = nullptr;               // of which before_ is
  double goldPaid_ = 0;
  std::string pressed_ = "nothing";  // last
  std::vector<Subscription> subscriptions_;
};

class Watchers {
 public:
  explicit Watchers(Engine& engine) : redraws_(engine), prices_(engine), rewards_(engine) {}

 private:
  RedrawWatch redraws_;
  PriceWatch prices_;
  RewardWatch rewards_;
};
