// A source of random numbers. The player's rules, the visual effects and the server each have their own, so
// switching off an effect never changes the result of a rule.
#pragma once

#include <algorithm>
#include <deque>
#include <iterator>

#include "base/Types.h"

class Random {
 public:
  explicit Random(uint64 seed = 0x9e3779b97f4a7c15) { reseed(seed); }
  void reseed(uint64 seed);

  // Returns a number from 0 up to, but not including, 1.
  double unit();
  // Returns a number from `low` up to, but not including, `high`. If the range is empty, returns `low`.
  int32 range(int32 low, int32 high);
  double range(double low, double high) { return low + (high - low) * unit(); }
  bool chance(double probability) { return unit() < probability; }
  // Returns one of the list's elements, each equally likely. The list must not be empty.
  template <class List>
  auto& oneOf(List& list) {
    return list[static_cast<std::size_t>(range(0, static_cast<int32>(std::size(list))))];
  }

  // For tests: the next calls of unit() return these values, in order.
  void script(std::initializer_list<double> units) { scripted_.assign(units); }

 private:
  uint64 next();
  uint64 state_[4];
  std::deque<double> scripted_;
};
