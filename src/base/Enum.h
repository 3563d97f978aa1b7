// Enumerations that know the names of their members, such as SHIELD and HELMET below. Table columns, text
// aliases and log lines are made of these names.
//
//   ENUM(EquipmentType, int32, MAIN_WEAPON = 1, SHIELD, HELMET, ARMOR)
//
//   nameOf(EquipmentType::SHIELD) == "SHIELD"; valueOf<EquipmentType>("ARMOR") == EquipmentType::ARMOR
//
// Members are written as in any enumeration, but a value must be a plain number. If two names share a value,
// nameOf() returns the first.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Types.h"

// The members of one enumeration, read from the text of its declaration.
class EnumNames {
 public:
  struct Member {
    int64 value;
    std::string_view name;
  };

  explicit EnumNames(std::string_view declaration);

  const std::vector<Member>& members() const { return members_; }
  const Member* find(int64 value) const;
  const Member* find(std::string_view name) const;

 private:
  std::vector<Member> members_, byValue_, byName_;
};

#define ENUM(Name, Width, ...)                                                               \
  enum class Name : Width { __VA_ARGS__ };                                                   \
  [[maybe_unused]] inline constexpr std::string_view enumName(const Name*) { return #Name; } \
  inline const EnumNames& namesOf(const Name*) {                                             \
    static const EnumNames names(#__VA_ARGS__);                                              \
    return names;                                                                            \
  }

template <class E>
concept NamedEnum = requires(const E* e) { namesOf(e); };

template <class E>
struct EnumMember {
  E value;
  std::string_view name;
};

// Returns all members in the order of their declaration.
template <NamedEnum E>
const std::vector<EnumMember<E>>& members() {
  static const std::vector<EnumMember<E>> all = [] {
    std::vector<EnumMember<E>> typed;
    for (const auto& member : namesOf(static_cast<const E*>(nullptr)).members())
      typed.push_back({static_cast<E>(member.value), member.name});
    return typed;
  }();
  return all;
}

// Returns the member's name, or the number if no member has this value.
template <NamedEnum E>
std::string nameOf(E value) {
  auto* member = namesOf(&value).find(static_cast<int64>(value));
  return member ? std::string(member->name) : std::to_string(static_cast<int64>(value));
}

template <NamedEnum E>
std::optional<E> valueOf(std::string_view name) {
  auto* member = namesOf(static_cast<const E*>(nullptr)).find(name);
  return member ? std::optional(static_cast<E>(member->value)) : std::nullopt;
}
