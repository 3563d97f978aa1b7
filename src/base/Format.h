// Numbers and texts as the game writes them, on every device alike: "," between thousands, "." before the
// fraction, 15 significant digits, halves rounded away from zero.
//
//   formatText("{0} has {1:N0} gold", "Kim", 1234567)   "Kim has 1,234,567 gold"
//   numberText(0.125, "N2")                             "0.13"
//
// The format of a number is N2 (two decimals, with ","), F2 (without), D2 (two digits or more) or a pattern
// of 0 # , and . such as "#,##0.#". Without one the number is as short as it can be.
#pragma once

#include <concepts>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

#include "base/Enum.h"
#include "base/Types.h"

// What stands in the place of a "{0}": a number, a text, or the name of an enumeration's member.
class FormatValue {
 public:
  template <std::integral T>
  requires(!std::same_as<T, bool> && !std::same_as<T, char>) FormatValue(T number)
      : value_(static_cast<int64>(number)) {}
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

// A placeholder without a value stays as it is.
std::string fillText(std::string_view format, std::initializer_list<FormatValue> values);
template <class... Values>
std::string formatText(std::string_view format, const Values&... values) {
  return fillText(format, {FormatValue(values)...});
}

// The length of a UTF-8 text in the units of UTF-16, in which peers count.
int64 utf16Length(std::string_view text);
