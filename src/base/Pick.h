// Picks one of several things at random. The weight of a thing says how likely it is:
//
//   const Action* action = pick(actions, &Action::weight, random);  // null if all weights are 0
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
