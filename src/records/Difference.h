// Compares records completely: members, the objects they refer to, and the entries of collections in their
// order. Absent and empty collections are equal.
#pragma once

#include <fmt/format.h>

#include <concepts>
#include <string>

#include "records/Record.h"

// Returns the first difference, such as ".HeroList[KNIGHT][1].Level: 5 and 6", or an empty text if there is
// none.
template <class T>
std::string difference(const T& a, const T& b);

namespace difference_details {

template <class T>
std::string text(const T& value) {
  // An absent text is written without quotes, which tells it apart from a text with the content
  // "absent".
  if constexpr (std::derived_from<T, Text>)
    return value.absent() ? "absent" : fmt::format("\"{}\"", value.str());
  else if constexpr (std::is_same_v<T, DateTime>)
    return fmt::format("{} ({} ticks, kind {})", value.text(), value.ticks(), static_cast<int>(value.kind()));
  else if constexpr (NamedEnum<T>)
    return nameOf(value);
  else
    return fmt::format("{}", value);
}

// The fallback for plain values. Records, references, sequences and maps have more specific
// overloads below.
template <class T>
std::string compare(const T& a, const T& b) {
  bool equal = a == b;
  // Two times with equal ticks but different kinds count as different.
  if constexpr (std::is_same_v<T, DateTime>) equal = equal && a.kind() == b.kind();
  return equal ? "" : ": " + text(a) + " and " + text(b);
}

template <Record T>
std::string compare(const T& a, const T& b) {
  // The visitor can't stop eachField(), so after the first difference it skips the remaining
  // members.
  std::string found;
  T::eachField(a, [&]<class Member>(std::string_view name, const Member& member) {
    if (!found.empty()) return;
    // The same member has the same offset in the other record.
    auto offset = reinterpret_cast<const char*>(&member) - reinterpret_cast<const char*>(&a);
    auto& other = *reinterpret_cast<const Member*>(reinterpret_cast<const char*>(&b) + offset);
    found = difference(member, other);
    // The path grows from the inside outwards: ": 5 and 6" becomes ".Level: 5 and 6", and the
    // caller puts its index or name in front.
    if (!found.empty()) found = fmt::format(".{}{}", name, found);
  });
  return found;
}

template <class T>
std::string compare(const Ref<T>& a, const Ref<T>& b) {
  // Compares the contents, so two separate objects with equal members are equal.
  if (a && b) return difference(*a, *b);
  return a == b ? "" : a ? ": a record and none" : ": none and a record";
}

// Takes the derived class itself. A parameter of type Sequence would need a conversion, and the
// general template would win.
template <class S>
  requires std::derived_from<S, Sequence<typename S::value_type>>
std::string compare(const S& a, const S& b) {
  // Common entries come first, the sizes last: {1, 2} and {1, 3, 4} are reported as "[1]: 2 and
  // 3".
  for (std::size_t i = 0; i < a.size() && i < b.size(); ++i)
    if (auto found = difference(a[i], b[i]); !found.empty()) return fmt::format("[{}]{}", i, found);
  return a.size() == b.size() ? "" : fmt::format(": {} and {} entries", a.size(), b.size());
}

template <class K, class V>
std::string compare(const Map<K, V>& a, const Map<K, V>& b) {
  // Walks both maps in step. Keys 1, 2 against 1, 3 give ": keys 2 and 3", even if 3 also follows
  // in the first map.
  for (auto i = a.begin(), j = b.begin(); i != a.end() && j != b.end(); ++i, ++j) {
    if (i->key != j->key) return fmt::format(": keys {} and {}", text(i->key), text(j->key));
    if (auto found = difference(i->value, j->value); !found.empty())
      return fmt::format("[{}]{}", text(i->key), found);
  }
  return a.size() == b.size() ? "" : fmt::format(": {} and {} entries", a.size(), b.size());
}

}  // namespace difference_details

// Must stay below all overloads of compare(), because the qualified call finds only those that are
// declared above it. They call back into this function for nested values.
template <class T>
std::string difference(const T& a, const T& b) {
  return difference_details::compare(a, b);
}
