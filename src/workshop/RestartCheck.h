// Checks that a restart changes nothing for the player: quitting and starting again must not unlock, complete
// or mark anything.
//
//   const RestartCheck before = RestartCheck::now();
//   ...                                              the game is closed and started again
//   before.newsIn(script)                            returns the first change, or an empty text
#pragma once

#include <set>
#include <string>

#include "base/DateTime.h"

class Script;

class RestartCheck {
 public:
  static RestartCheck now();
  std::string newsIn(Script script) const;

 private:
  std::set<std::string> things_, dots_;
  // Entries are refilled and days begin at full hours. So if one has passed, nothing is compared.
  DateTime hour_;
  // The server's last answers may still pay while the game closes. More gold, diamonds or goods can switch on
  // red dots, so dots are only compared if these amounts haven't changed.
  double gold_ = 0;
  int64 diamonds_ = 0, goods_ = 0;  // goods: all that were ever gained
};
