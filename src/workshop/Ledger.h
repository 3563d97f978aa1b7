// What a scripted player's days say about the prices of the game. Each tap is entered under the system that
// it served:
//
//   const Balance before = Balance::now();
//   ... a tap on a medal ...
//   ledger.enter("MEDAL", before);
//   ledger.close()  // tells what has been entered since the last time
#pragma once

#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <string_view>

#include "base/Types.h"

struct BattleParameter;

// How hard a hero strikes, with what gold adds to critical hits, and what the best of his skills deals.
double blowOf(const BattleParameter& hero);
double bestCast(const BattleParameter& hero);

// What the player has, and how far that takes him.
struct Balance {
  std::map<std::string, double> goods;
  double strength = 0, income = 0;  // logarithms, so that differences are parts

  static Balance now();
};

class Ledger {
 public:
  void enter(std::string_view system, const Balance& before);

  // "goods": what came, what was used, what lies about. "systems": what a step cost, in minutes of play, and
  // how much stronger and richer it made him, in percent.
  nlohmann::ordered_json close();

 private:
  using Goods = std::map<std::string, double>;
  struct System {
    Goods paid;
    double strength = 0, income = 0;
    int steps = 0;  // that cost something
  };
  bool payFor(System& system, const Goods& before, const Goods& after);

  std::map<std::string, System, std::less<>> systems_;
  Goods used_, atFirst_, last_;
  int64 secondsAtFirst_ = 0;
};
