// Enumerations whose member names are data: table columns, text aliases and log lines are made of them.
//
//   ENUM(JewelType, int32, (RUBY, 0), (EMERALD, 1), (SAPPHIRE, 2), (TOPAZ, 3))
//
//   nameOf(JewelType::RUBY) == "RUBY"; valueOf<JewelType>("TOPAZ") == JewelType::TOPAZ
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/Each.h"
#include "base/Types.h"

template <class E>
struct EnumMember {
  E value;
  std::string_view name;
};

#define ENUM_VALUE(Member, Value) Member = Value,
#define ENUM_NAME(Member, Value) {static_cast<Enum>(Value), #Member},

#define ENUM(Name, Width, ...)                                                \
  enum class Name : Width { EACH(ENUM_VALUE, __VA_ARGS__) };                  \
  inline std::span<const EnumMember<Name>> membersOf(const Name*) {           \
    using Enum = Name;                                                        \
    static constexpr EnumMember<Name> all[] = {EACH(ENUM_NAME, __VA_ARGS__)}; \
    return all;                                                               \
  }                                                                           \
  inline constexpr std::string_view enumName(const Name*) { return #Name; }

template <class E>
concept NamedEnum = requires(const E* e) {
  membersOf(e);
};

// All members in the order of their declaration.
template <NamedEnum E>
std::span<const EnumMember<E>> members() {
  return membersOf(static_cast<const E*>(nullptr));
}

// The member's name; a value without a member gives its number.
template <NamedEnum E>
std::string nameOf(E value) {
  for (const auto& member : members<E>())
    if (member.value == value) return std::string(member.name);
  return std::to_string(static_cast<int64>(value));
}

template <NamedEnum E>
std::optional<E> valueOf(std::string_view name) {
  for (const auto& member : members<E>())
    if (member.name == name) return member.value;
  return std::nullopt;
}
