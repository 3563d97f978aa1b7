// Chooses the grade of a drawn thing by the weights of a random box.
#pragma once

#include <algorithm>
#include <vector>

#include "app/Items.h"
#include "base/Random.h"
#include "tables/RandomBoxTables.h"

struct GradeRoll {
  int16 grade = 0;
  std::size_t itemClass = 0;

  GradeRoll(const RandomBoxData& box, Random& chance) {
    int32 rest = chance.range(0, box.TotalGradeProb);
    const auto last = static_cast<int16>(box.GradeProbs.size()) - 1;
    for (; grade < last && rest >= box.GradeProbs[static_cast<std::size_t>(grade)]; ++grade)
      rest -= box.GradeProbs[static_cast<std::size_t>(grade)];
    itemClass = static_cast<std::size_t>(GetItemClass(static_cast<ItemGrade>(grade)));
  }

  // Returns the value for the drawn class. `values` is a list from a design table, with one value per class.
  // If it is too short, returns its last value.
  template <class Value>
  Value in(const std::vector<Value>& values) const {
    return values.empty() ? Value() : values[std::min(itemClass, values.size() - 1)];
  }
};
