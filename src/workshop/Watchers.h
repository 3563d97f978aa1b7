// Checks that the screens show correct values while the scripted player or the monkey (random taps, see
// docs/tour.md) plays. A fault is written to the log as an error, which stops the run.
//
//   Watchers watchers(shell.engine);
//
// They listen to events and look at widgets. The game doesn't know them, so normal play isn't slowed down.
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

// Checks that a redraw changes nothing. Soon after each press, it stops the game's time for a moment and
// redraws all views. Every text, lock, button, picture and place must stay as it was, and nothing may begin
// to move.
class RedrawWatch {
 public:
  explicit RedrawWatch(Engine& engine);

  // Starts this check without waiting for a press. isLooking() returns false when the check is done.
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
  double due_ = 0;  // game time of the next check; 0: nothing was pressed
  double scale_ = 1;
  enum { Runs, Stops, StandsStill } time_ = Runs;
  std::vector<Seen> seen_;  // in the last frame
  int frames_ = 0;          // since time was stopped
  // Real time of the last frame. A frame that only waits for the server has the same time, and is skipped.
  double lastFrame_ = 0;
  Subscription touched_, beginnings_, drawings_;
};

// Checks that a press costs what its button, or else its window, shows. Later payments of a held button don't
// count.
class PriceWatch {
 public:
  explicit PriceWatch(Engine& engine);

 private:
  void pressed(Vec2 point);
  void paid(const Price& price);
  void compare();

  Engine& engine_;
  Weak<const TouchArea> button_;
  bool isOver_ = true;  // later payments of this press aren't checked
  std::string texts_;   // texts of the window when it was pressed
  std::optional<Price> shown_;
  std::vector<Price> taken_;
  Subscription touched_, payments_, frames_;
};

// Checks that the player gets what a toast, a window or a flying reward announces, in the same frame.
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
  std::set<std::tuple<ItemType, int32, double>> words_;  // rewards that toasts have shown in this frame
  Amounts drops_;                                        // drops that the field has shown
  Amounts before_;                          // everything that was ever gained, when the frame began
  const PropertyStorage* state_ = nullptr;  // the state that before_ belongs to
  double goldPaid_ = 0;
  std::string pressed_ = "nothing";  // the last button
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
