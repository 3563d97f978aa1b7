#include "base/NumberText.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int lastGroup = 34;

std::string unitSymbol(int group, NumberUnits units) {
  static constexpr const char* korean[lastGroup + 1] = {"",   "만", "억", "조", "경", "해", "자", "양", "구",
                                                        "간", "정", "재", "극", "항", "아", "나", "불", "무",
                                                        "적", "우", "주", "금", "강", "투", "전", "화", "안",
                                                        "대", "성", "옥", "황", "염", "라", "용", "왕"};
  if (units == NumberUnits::Korean) return korean[group];
  if (group == 0) return "";
  std::string letter(1, static_cast<char>('A' + (group - 1) % 26));
  return group > 26 ? 'A' + letter : letter;
}

}  // namespace

std::string ToUnitString(double value, NumberUnits units) {
  if (!std::isfinite(value)) return numberText(value);
  if (value < 0) return "-" + ToUnitString(-value, units);
  double group = units == NumberUnits::Korean ? 10000 : 1000;
  // Multiplies by `step`: dividing by `group` would round differently and change digits that players see.
  double step = units == NumberUnits::Korean ? 0.0001 : 0.001;
  int passed = 0;
  double high = value * step;
  for (; high >= group && passed < lastGroup - 1; high = value * step) {
    value = high;
    ++passed;
  }
  high = std::min(high, group - 1);  // a number too large for the last unit shows that unit's highest value
  auto part = [&](double number, int unit) {
    return numberText(std::trunc(number), "0") + unitSymbol(unit, units);
  };
  double low = std::fmod(value, group);
  if (high < 1) return part(low, passed);
  return low < 1 ? part(high, passed + 1) : part(high, passed + 1) + ' ' + part(low, passed);
}
