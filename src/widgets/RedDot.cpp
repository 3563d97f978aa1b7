#include "widgets/RedDot.h"

#include <algorithm>
#include <sstream>

#include "engine/Templates.h"

void RedDot::redraw() {
  if (flags_.empty()) return;
  node().opacity =
      isUp && std::ranges::any_of(flags_, isUp) && std::ranges::none_of(unless_, isUp) ? 1.f : 0.f;
}

bool RedDot::set(std::string_view attribute, std::string_view value) {
  if (attribute != "flags" && attribute != "unless") return false;
  std::istringstream names{std::string(value)};
  for (std::string name; names >> name;)
    if (name != "no") (attribute == "flags" ? flags_ : unless_).push_back(name);
  if (!flags_.empty()) node().opacity = 0;
  return true;
}

COMPONENT(RedDot)
