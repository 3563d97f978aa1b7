#include "widgets/RedDot.h"

#include <algorithm>
#include <sstream>

#include "engine/Templates.h"
#include "player/ContentsNotification.h"

bool RedDot::isUp(std::string_view flag) {
  auto number = [](std::string_view name) {
    return static_cast<int32>(valueOf<NotificationType>(name).value());
  };
  std::size_t dots = flag.find("..");
  int32 first = number(flag.substr(0, dots)),
        last = dots == flag.npos ? first : number(flag.substr(dots + 2));
  for (int32 kind = first; kind <= last; ++kind)
    if (ContentsNotification::Instance->IsContentsAvailable(static_cast<NotificationType>(kind))) return true;
  return false;
}

void RedDot::redraw() {
  if (flags_.empty()) return;
  node().opacity = std::ranges::any_of(flags_, isUp) && std::ranges::none_of(unless_, isUp) ? 1.f : 0.f;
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
