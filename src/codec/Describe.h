// Makes descriptions of types from the declarations of the records. There are very many types, so everything
// that doesn't need the type itself is done by plain functions, which are compiled only once.
#pragma once

#include "codec/WireType.h"
#include "records/Record.h"

namespace describe {

// Makes a new type, which exists until the program ends.
WireType& newType(WireKind kind, std::string_view name, bool platform, std::size_t size) noexcept;
void addField(WireType& record, std::string_view name, const WireType& type, std::size_t offset) noexcept;
WireType& enumeration(std::string_view name, const WireType& number, const EnumNames& members) noexcept;
// listAround() and mapAround() copy the array's slots() and fill(), so set these functions first.
WireType& array(const WireType& element, std::size_t size) noexcept;
WireType& listAround(const WireType& items) noexcept;
WireType& entry(const WireType& key, const WireType& value, std::size_t valueOffset,
                std::size_t size) noexcept;
WireType& mapAround(const WireType& entries) noexcept;

// Returns the records of all messages. Their descriptions lead to those of all other types.
std::vector<const WireType*> messageRecords();

// Sets how a single value of the type is made and destroyed.
template <class T>
void setLife(WireType& type) {
  type.construct = []() -> void* { return new T(); };
  type.destroy = [](void* value) { delete static_cast<T*>(value); };
}

template <class T>
struct Tag {};
template <class T>
inline const WireType* known = nullptr;
// Returns the description of a type, and makes it if needed. Only called by one thread, while all types are
// made.
template <class T>
const WireType& typeOf() {
  if (!known<T>) known<T> = &typeFor(Tag<T>());
  return *known<T>;
}

inline WireType& typeFor(Tag<bool>) { return newType(WireKind::Bool, "System.Boolean", true, 1); }
inline WireType& typeFor(Tag<uint8>) { return newType(WireKind::UInt8, "System.Byte", true, 1); }
inline WireType& typeFor(Tag<int16>) { return newType(WireKind::Int16, "System.Int16", true, 2); }
inline WireType& typeFor(Tag<int32>) { return newType(WireKind::Int32, "System.Int32", true, 4); }
inline WireType& typeFor(Tag<int64>) { return newType(WireKind::Int64, "System.Int64", true, 8); }
inline WireType& typeFor(Tag<double>) { return newType(WireKind::Double, "System.Double", true, 8); }
inline WireType& typeFor(Tag<DateTime>) {
  return newType(WireKind::DateTime, "System.DateTime", true, sizeof(DateTime));
}
inline WireType& typeFor(Tag<Text>) { return newType(WireKind::Text, "System.String", true, sizeof(Text)); }
inline WireType& typeFor(Tag<Secret>) {
  WireType& type = typeFor(Tag<Text>());
  type.secret = true;
  return type;
}

template <NamedEnum E>
WireType& typeFor(Tag<E>) {
  constexpr const E* none = nullptr;
  return enumeration(enumName(none), typeOf<std::underlying_type_t<E>>(), namesOf(none));
}

// Memory for a value that is never made, to find the offsets of its members.
template <class T>
union Outline {
  Outline() {}
  ~Outline() {}
  std::size_t offset(const auto& member) const {
    return static_cast<std::size_t>(reinterpret_cast<const char*>(&member) -
                                    reinterpret_cast<const char*>(this));
  }
  T value;
};

template <Record T>
WireType& typeFor(Tag<T>) {
  WireType& type = newType(T::isObject ? WireKind::Object : WireKind::Value, T::recordName, false,
                           T::isObject ? sizeof(Ref<T>) : sizeof(T));
  Outline<T> outline;
  T::eachField(outline.value, [&]<class Member>(std::string_view name, Member& member) {
    addField(type, name, typeOf<Member>(), outline.offset(member));
  });
  setLife<T>(type);
  return type;
}
template <class T>
WireType& typeFor(Tag<Ref<T>>) {
  WireType& type = typeFor(Tag<T>());
  type.target = [](const void* place) {
    auto& ref = *static_cast<const Ref<T>*>(place);
    return WireType::Target{ref.get(), ref.use_count() > 1};
  };
  type.create = [](void* place) -> void* {
    return (*static_cast<Ref<T>*>(place) = std::make_shared<T>()).get();
  };
  type.share = [](void* place, const void* other) {
    auto& ref = *static_cast<Ref<T>*>(place);
    other ? void(ref = *static_cast<const Ref<T>*>(other)) : ref.reset();
  };
  return type;
}

template <class Sequence, class T>
WireType& sequence() {
  WireType& type = array(typeOf<T>(), sizeof(Sequence));
  setLife<Sequence>(type);
  type.slots = [](const void* place) {
    auto& elements = *static_cast<const Sequence*>(place);
    auto first = reinterpret_cast<const char*>(elements.data());
    return WireType::Slots{const_cast<char*>(first), elements.size(),
                           elements.absent() ? WireType::Empty::Absent : WireType::Empty::Present};
  };
  type.fill = [](void* place, std::size_t count, WireType::Empty empty) {
    auto& elements = *static_cast<Sequence*>(place);
    elements = Sequence(count);
    if (empty != WireType::Empty::Absent) elements.makePresent();
    return reinterpret_cast<char*>(elements.data());
  };
  return type;
}
template <class T>
WireType& typeFor(Tag<Array<T>>) {
  return sequence<Array<T>, T>();
}
template <class T>
WireType& typeFor(Tag<List<T>>) {
  return listAround(sequence<List<T>, T>());
}

template <class K, class V>
WireType& typeFor(Tag<Map<K, V>>) {
  using M = Map<K, V>;
  Outline<typename M::Entry> outline;
  WireType& type =
      array(entry(typeOf<K>(), typeOf<V>(), outline.offset(outline.value.value), sizeof outline), sizeof(M));
  setLife<M>(type);
  type.slots = [](const void* place) {
    auto& map = *static_cast<const M*>(place);
    auto first = map.empty() ? nullptr : reinterpret_cast<const char*>(&*map.begin());
    return WireType::Slots{const_cast<char*>(first), map.size(),
                           map.absent()    ? WireType::Empty::Absent
                           : map.emptied() ? WireType::Empty::Emptied
                                           : WireType::Empty::Present};
  };
  type.fill = [](void* place, std::size_t count, WireType::Empty empty) -> char* {
    auto& map = *static_cast<M*>(place);
    map = M(count);
    if (empty == WireType::Empty::Present) map.makePresent();
    if (empty == WireType::Empty::Emptied && !count) map.makeEmptied();
    return count ? reinterpret_cast<char*>(&*map.begin()) : nullptr;
  };
  return mapAround(type);
}

}  // namespace describe
