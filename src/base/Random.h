// A source of chance. The rules of the game and its show draw from two of them, so that what is only seen
// never changes an outcome.
#pragma once

#include <algorithm>
#include <deque>
#include <iterator>

#include "base/Types.h"

class Random {
 public:
  explicit Random(uint64 seed = 0x9e3779b97f4a7c15) { reseed(seed); }
  void reseed(uint64 seed);

  // 0 <= result < 1
  double unit();
  // low <= result < high; low when the range is empty
  int32 range(int32 low, int32 high);
  double range(double low, double high) { return low + (high - low) * unit(); }
  bool chance(double probability) { return unit() < probability; }
  // One of a list's members, each as likely as any other. There has to be one.
  template <class List>
  auto& oneOf(List& list) {
    return list[static_cast<std::size_t>(range(0, static_cast<int32>(std::size(list))))];
  }

  // For tests: the next calls of unit() give these values, in order.
  void script(std::initializer_list<double> units) { scripted_.assign(units); }

 private:
  uint64 next();
  uint64 state_[4];
  std::deque<double> scripted_;
};
