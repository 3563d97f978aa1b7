// Picks one of several things at random. Its weight says how likely each one is:
//
//   const Habit* habit = pick(habits, &Habit::share, random);  // null when nothing has a weight
#pragma once

#include <algorithm>
#include <functional>

#include "base/Random.h"

template <class List, class Weight>
auto* pick(const List& list, Weight weightOf, Random& random) {
  double left = 0;
  for (const auto& entry : list) left += std::invoke(weightOf, entry);
  left *= random.unit();
  const auto chosen = std::ranges::find_if(
      list, [&](const auto& entry) { return (left -= std::invoke(weightOf, entry)) < 0; });
  return chosen == std::end(list) ? nullptr : &*chosen;
}
