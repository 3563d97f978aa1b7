#include "base/Enum.h"

#include <algorithm>
#include <charconv>

EnumNames::EnumNames(std::string_view declaration) {
  int64 next = 0;
  while (!declaration.empty()) {
    std::string_view member = declaration.substr(0, declaration.find(','));
    declaration.remove_prefix(std::min(member.size() + 1, declaration.size()));
    member.remove_prefix(std::min(member.find_first_not_of(' '), member.size()));
    if (member.empty()) continue;
    if (auto equals = member.find('='); equals != std::string_view::npos) {
      auto digits = member.substr(member.find_first_not_of(' ', equals + 1));
      std::from_chars(digits.data(), digits.data() + digits.size(), next);
    }
    members_.push_back({next++, member.substr(0, member.find_first_of(" ="))});
  }
  byValue_ = byName_ = members_;
  std::ranges::stable_sort(byValue_, {}, &Member::value);
  std::ranges::sort(byName_, {}, &Member::name);
}

const EnumNames::Member* EnumNames::find(int64 value) const {
  auto at = std::ranges::lower_bound(byValue_, value, {}, &Member::value);
  return at != byValue_.end() && at->value == value ? &*at : nullptr;
}

const EnumNames::Member* EnumNames::find(std::string_view name) const {
  auto at = std::ranges::lower_bound(byName_, name, {}, &Member::name);
  return at != byName_.end() && at->name == name ? &*at : nullptr;
}
