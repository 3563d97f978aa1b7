// Checks that a restart changes nothing for the player: quitting and starting again must not unlock, complete
// or mark anything.
//
// and the game is closed
// after the game has started again; empty if nothing has changed
#pragma once

#include <set>
#include <string>

class Script;

class RestartCheck {
 public:
  static RestartCheck now();
  std::string newsIn(Script script) const;

 private:
  std::set<std::string> things_, dots_;
  // more gold may switch a red dot on
  double gold_ = 0;
  int64 goods_ = 0;  // all goods that were ever gained
};
