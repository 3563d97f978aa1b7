// Writes numbers and texts in the same way on every device: "," between thousands, "." before the fraction,
// halves rounded away from zero. A double has at most 15 significant digits, a float 7.
//
//   formatText("{0} has {1:N0} gold", "Kim", 1234567)   "Kim has 1,234,567 gold"
//   numberText(0.125, "N2")                             "0.13"
//
// The format of a number is N2 (two decimals, with ","), F2 (two decimals, without ","), D2 (at least two
// digits) or a pattern of 0 # , and . such as "#,##0.#". Without a format, the number is as short as
// possible.
#pragma once

#include <concepts>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

#include "base/Enum.h"
#include "base/Types.h"

// A value for a placeholder such as "{0}": a number, a text, or a value of an ENUM, which is shown by its
// name.
class FormatValue {
 public:
  template <std::integral T>
    requires(!std::same_as<T, bool> && !std::same_as<T, char>)
  FormatValue(T number) : value_(static_cast<int64>(number)) {}
  FormatValue(double number) : value_(number) {}
  FormatValue(float number) : value_(number) {}
  FormatValue(std::convertible_to<std::string_view> auto const& text)
      : value_(std::string(std::string_view(text))) {}
  FormatValue(NamedEnum auto member) : value_(nameOf(member)) {}

  std::string text(std::string_view format = {}) const;

 private:
  std::variant<int64, double, float, std::string> value_;
};

inline std::string numberText(FormatValue number, std::string_view format = {}) {
  return number.text(format);
}

// Replaces the placeholders by the values. A placeholder without a value is kept.
std::string fillText(std::string_view format, std::initializer_list<FormatValue> values);
template <class... Values>
std::string formatText(std::string_view format, const Values&... values) {
  return fillText(format, {FormatValue(values)...});
}

// Returns the length of a UTF-8 text in UTF-16 units, in which the protocol counts.
int64 utf16Length(std::string_view text);
