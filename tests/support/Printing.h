// Every test begins with this: what fails names the members of enumerations. The test library looks for it
// where an enumeration stands, so those of tests don't stand in an anonymous namespace.
#pragma once

#include <gtest/gtest.h>

#include "base/Enum.h"

template <NamedEnum E>
void PrintTo(const E& value, std::ostream* out) {
  *out << nameOf(value);
}
