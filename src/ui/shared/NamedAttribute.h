// For attributes of templates that name a value of an enumeration.
//
//   bool set(std::string_view attribute, std::string_view value) override {
//     return attribute == "type" && readName(value, type_);
//   }
#pragma once

#include "base/Enum.h"

// Sets `member` to the enumeration's value with this name. Returns false and changes nothing if there is
// none.
template <NamedEnum E>
bool readName(std::string_view name, E& member) {
  const std::optional<E> found = valueOf<E>(name);
  if (found) member = *found;
  return found.has_value();
}
