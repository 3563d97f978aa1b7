// A restart is no event: what a player reaches holds at once, so quitting and starting again opens,
// completes, unlocks and lights nothing.
//
//   const Reached before = Reached::now();     and the game is left
//   std::string news = before.newsIn(script);  of the game that was started again; empty when there are none
#pragma once

#include <set>
#include <string>

class Script;

class Reached {
 public:
  static Reached now();
  std::string newsIn(Script script) const;

 private:
  std::set<std::string> things_, dots_;
  // More of it may light a dot. Late in the game a gift would be lost in the sum of both.
  double gold_ = 0;
  int64 goods_ = 0;  // all that ever came
};
