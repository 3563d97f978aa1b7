// The build includes this in every test, so that failures show the names of enumeration values. The test
// library finds PrintTo() by the enumeration's namespace, so a test's own enumerations can't be in an
// anonymous namespace.
#pragma once

#include <gtest/gtest.h>

#include <type_traits>
#include <utility>

#include "base/Enum.h"

// Returns an enumeration's value as the code writes it: "Weekday::Sunday".
template <auto Member>
std::string_view spelled() {
  std::string_view text = __PRETTY_FUNCTION__;  // "... [Member = Weekday::Sunday]"
  text.remove_prefix(text.rfind(' ') + 1);
  return text.substr(0, text.size() - 1);
}
template <class E, int... Values>
std::string_view spelledOf(E value, std::integer_sequence<int, Values...>) {
  std::string_view found = "a value without a name";
  ((static_cast<int>(value) == Values ? void(found = spelled<static_cast<E>(Values)>()) : void()), ...);
  return found;
}

template <class E>
  requires std::is_enum_v<E>
void PrintTo(const E& value, std::ostream* out) {
  constexpr int mostMembers = 32;  // higher values are printed without a name
  if constexpr (NamedEnum<E>)
    *out << nameOf(value);
  else if constexpr (std::is_convertible_v<E, int>)
    *out << value;
  else
    *out << spelledOf(value, std::make_integer_sequence<int, mostMembers>());
}
