// Measures what each system of the game costs and gives the scripted player. Each tap is entered under the
// system that it was for:
//
//   const Balance before = Balance::now();
//   ... a tap on a medal ...
//   ledger.enter("MEDAL", before);
//   ledger.close()  // returns everything since the last call
#pragma once

#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <string_view>

#include "base/Types.h"

struct BattleParameter;

// blowOf() returns the hero's average damage per attack, including critical hits. bestCast() returns the
// damage of his best skill.
double blowOf(const BattleParameter& hero);
double bestCast(const BattleParameter& hero);

// The player's goods, the hero's strength, and his bonuses on gold and experience.
struct Balance {
  std::map<std::string, double> goods;
  double strength = 0, income = 0;  // logarithms, so that differences are proportions

  static Balance now();
};

class Ledger {
 public:
  void enter(std::string_view system, const Balance& before);

  // "goods": what was gained, used and left over. "systems": the price of a step, in minutes of play, and how
  // much stronger and richer it made the hero, in percent.
  nlohmann::ordered_json close();

 private:
  using Goods = std::map<std::string, double>;
  struct System {
    Goods paid;
    double strength = 0, income = 0;
    int steps = 0;  // taps that have cost something
  };
  bool payFor(System& system, const Goods& before, const Goods& after);

  std::map<std::string, System, std::less<>> systems_;
  Goods used_, atFirst_, last_;
  int64 secondsAtFirst_ = 0;
};
