// Writes the text of a bonus. Each screen defines its format once:
//
//   abilityText({HP, SUM, 1500})                                     Hit points + 1500
//   abilityText({HP, AMPLIFIER_2, 1.5}, {.number = "N2"}, 2.25)      Hit points Boost II + 1.50% -> + 2.25%
//   abilityText({GOLD, SUM, 0}, {.line = "{1}"}, 3)                  0% -> + 3%
//   abilityText({GOLD, AMPLIFIER, 3}, {.line = "({3}) {2} {1}", .sign = ""})      (Boost) Gold 3%
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "tables/Table.h"

struct AbilityFormat {
  enum class Percent {
    UnlessFlat,  // flat: damage and hit points that are simply added
    Always,
    Never
  };

  // {0} is the name with its amplifier, {1} the value or the step, {2} only the name, {3} only the amplifier.
  std::string_view line = "{0} {1}";
  std::string_view sign = "+ ";
  std::string_view number = {};  // "N2", see base/Format.h
  Percent percent = Percent::UnlessFlat;
  std::string_view step = "{0} -> <color=#7dffa0>{1}</color>";
};

// Returns the text of a bonus. With `next`, the text shows the step from the bonus's value to `next`.
std::string abilityText(const AbilityInfo& bonus, const AbilityFormat& format = {},
                        std::optional<double> next = {});
