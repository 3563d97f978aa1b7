// The state table: a row for each part of a player's state, made from StateParts.inc. Whatever
// goes through a whole state walks it: logins, snapshots, uploads, merging, the server.
//
//   eachPart([&](const auto& part) { if (changed(part.kind)) copy.*part.member = live.*part.member; });
#pragma once

#include <limits>
#include <tuple>

#include "records/PropertyStorage.h"
#include "records/messages/LoginData.h"

// Whose copy counts when server and client hold different ones.
enum class Owner {
  Client,  // the newer one, but for some fields of the account row and the duel ranking (StateExchange.cpp)
  Server,  // the server's; it ignores uploads of this part
  Season,  // the newer one, while the season lasts in which it was played
};

template <class MemberType, class LoginMessage, class LoginField, class... Keys>
struct StatePart {
  using Member = MemberType;
  using Message = LoginMessage;

  std::string_view name;
  Member PropertyStorage::*member;
  PropertySyncType kind;       // SEND_ALL: neither saved nor uploaded on its own
  LoginField Message::*login;  // where its records come in at login
  Owner owner;
  std::string_view taken;    // what the log says of a taken key: {0} is the account, then come the keys
  std::tuple<Keys...> keys;  // from the outside in, as they are read from a record
};

// Every record of a part, however deep it lies.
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

// A key with the bounds outside which a record is refused.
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
