// The state table has a row for each part of a player's state, made from StateParts.inc. Code that handles a
// whole state, such as logins, saves and uploads, visits all parts with eachPart():
//
//   eachPart([&](const auto& part) { if (changed(part.kind)) copy.*part.member = live.*part.member; });
#pragma once

#include <limits>
#include <tuple>

#include "records/PropertyStorage.h"
#include "records/messages/LoginData.h"

// Whose copy of a part counts if the client's state is newer than the server's.
enum class Owner {
  Client,  // the client's, except the fields in takeServerFields() (StateExchange.cpp)
  Server,  // the server's: uploads of this part are ignored
  Season,  // the client's, but it is deleted if its season has ended
};

template <class MemberType, class LoginMessage, class LoginField, class... Keys>
struct StatePart {
  using Member = MemberType;
  using Message = LoginMessage;

  std::string_view name;
  Member PropertyStorage::*member;
  PropertySyncType kind;       // SEND_ALL: the device doesn't save this part
  LoginField Message::*login;  // the member of the login message that has this part's records
  Owner owner;
  std::string_view taken;    // logged if a new record's keys are taken; {0}: account, {1} and so on: keys
  std::tuple<Keys...> keys;  // how to read a record's keys; the key of the outermost map is first
};

// Calls `visit` for each record of a part, also if the part consists of maps inside maps.
template <class T, class Visitor>
void eachRecord(const Ref<T>& record, Visitor&& visit) {
  if (record) visit(record);
}
template <class T, class Visitor>
void eachRecord(const List<T>& list, Visitor&& visit) {
  for (const T& entry : list) eachRecord(entry, visit);
}
template <class K, class V, class Visitor>
void eachRecord(const Map<K, V>& map, Visitor&& visit) {
  for (const auto& [key, value] : map) eachRecord(value, visit);
}

namespace state {

// Reads a key from a record. A record whose key isn't between `first` and `last` can't be added to the state.
template <class Read>
struct Key {
  Read read;
  int32 first = std::numeric_limits<int32>::min();
  int32 last = std::numeric_limits<int32>::max();
};
template <class Read>
constexpr Key<Read> within(int32 first, int32 last, Read read) {
  return {read, first, last};
}
template <class Read>
constexpr Key<Read> key(Read read) {
  return {read};
}
template <class Read>
constexpr Key<Read> key(Key<Read> bounded) {
  return bounded;
}

template <class Member, class Message, class Field, class... Keys>
constexpr auto part(std::string_view name, Member PropertyStorage::*member, PropertySyncType kind,
                    Field Message::*login, Owner owner, std::string_view taken, Keys... keys) {
  return StatePart<Member, Message, Field, decltype(key(keys))...>{name,  member, kind,          login,
                                                                   owner, taken,  {key(keys)...}};
}

inline int32 deckKey(const JewelDeckProperty& deck) {
  return PropertyStorage::GetJewelDeckKey(deck.JewelType, deck.PresetIndex);
}

#define STATE_PART(Name, Type, Kind, Whose, Login, ...) \
  part(#Name, &PropertyStorage::Name, PropertySyncType::Kind, Login, Owner::Whose, __VA_ARGS__),
#define TAKEN "already exists, userNo:{0}, "
inline constexpr std::tuple table{
#include "records/StateParts.inc"
};
#undef STATE_PART
#undef TAKEN

template <class T>
struct RecordOf;
template <class T>
struct RecordOf<Ref<T>> {
  using Type = T;
  static constexpr bool single = true;
};
template <class T>
struct RecordOf<List<T>> {
  using Type = typename RecordOf<T>::Type;
  static constexpr bool single = false;
};
template <class K, class V>
struct RecordOf<Map<K, V>> : RecordOf<List<V>> {};

}  // namespace state

template <class Visitor>
void eachPart(Visitor&& visit) {
  std::apply([&](const auto&... part) { (visit(part), ...); }, state::table);
}

template <class Self, class Visitor>
void PropertyStorage::eachField(Self& self, Visitor&& visit) {
  eachPart([&](const auto& part) { visit(part.name, self.*part.member); });
  visit(std::string_view("dataChanged"), self.dataChanged);
}
