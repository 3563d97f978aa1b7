// Functions that add, find and change the records of a player's state. They work for every part in the state
// table (StateTable.h).
#pragma once

#include <fmt/format.h>

#include <functional>
#include <limits>
#include <type_traits>

#include "records/Debug.h"
#include "records/StateTable.h"

namespace state {

// Returns the index of the state table's row for this type of record.
template <class Record, class... Parts>
constexpr std::size_t rowOf(const std::tuple<Parts...>*) {
  std::size_t row = 0;
  bool found = false;
  ((found = found || std::is_same_v<Record, typename RecordOf<typename Parts::Member>::Type>, row += !found),
   ...);
  return row;
}
template <class Record>
constexpr const auto& partOf = std::get<rowOf<Record>(&table)>(table);

// Adds a record to a collection, which may consist of maps inside maps. Returns false if a record with the
// same keys exists. Lists whose records have no key of their own accept every record.
template <std::size_t Level, class Part, class Record, class Keys>
bool place(const Part& part, List<Ref<Record>>& list, const Ref<Record>& record, const Keys& keys) {
  if constexpr (Level < std::tuple_size_v<Keys>)
    for (const auto& entry : list)
      if (entry && std::invoke(std::get<Level>(part.keys).read, *entry) == std::get<Level>(keys))
        return false;
  list.push_back(record);
  return true;
}
template <std::size_t Level, class Part, class K, class V, class Record, class Keys>
bool place(const Part& part, Map<K, V>& map, const Ref<Record>& record, const Keys& keys) {
  K key = static_cast<K>(std::get<Level>(keys));
  if constexpr (!std::is_same_v<V, Ref<Record>>) {
    return place<Level + 1>(part, map[key], record, keys);
  } else {
    if (map.contains(key)) return false;
    map[key] = record;
    return true;
  }
}

template <class K, class V, class Key, class... Keys>
auto find(const Map<K, V>& map, Key key, Keys... keys) {
  const V* value = map.find(static_cast<K>(key));
  if constexpr (sizeof...(keys) == 0)
    return value;
  else
    return value ? find(*value, keys...) : nullptr;
}

template <class Key>
std::string text(Key key) {
  if constexpr (NamedEnum<Key>)
    return nameOf(key);
  else
    return std::to_string(key);
}

// Returns the first record that is equipped, or null.
template <class Records>
auto equipped(const Records* records) {
  using Record = typename RecordOf<Records>::Type;
  Ref<Record> found;
  if (records)
    eachRecord(*records, [&](const Ref<Record>& record) {
      if (!found && record->EquipState) found = record;
    });
  return found;
}

template <class T>
void setSlot(Array<T>& slots, int32 index, std::type_identity_t<T> value) {
  if (index >= 0 && index < std::ssize(slots)) slots[index] = value;
}

// Adds `by` to `value`, but stops at the smallest or largest value of the type.
template <class T>
void raise(T& value, std::type_identity_t<T> by) {
  if (__builtin_add_overflow(value, by, &value))
    value = by < 0 ? std::numeric_limits<T>::min() : std::numeric_limits<T>::max();
}

}  // namespace state

template <class Record>
bool PropertyStorage::Add(Ref<Record> record) {
  if (!record) return false;
  return std::apply([&](const auto&... keys) { return addAt(record, std::invoke(keys.read, *record)...); },
                    state::partOf<Record>.keys);
}

template <class Record, class... Keys>
bool PropertyStorage::addAt(Ref<Record> record, Keys... keys) {
  const auto& part = state::partOf<Record>;
  bool allowed = std::apply(
      [&](const auto&... key) {
        return ((key.first <= static_cast<int64>(keys) && static_cast<int64>(keys) <= key.last) && ...);
      },
      part.keys);
  if (!allowed) return false;
  if (state::place<0>(part, this->*part.member, record, std::tuple(keys...))) {
    if (part.kind != PropertySyncType::SEND_ALL) setDataChanged(part.kind);
    return true;
  }
  if (!part.taken.empty())
    Debug::LogError(fmt::format(fmt::runtime(part.taken), record->UserNo, state::text(keys)...));
  return false;
}

template <class Record, class... Keys>
Ref<Record> PropertyStorage::get(Keys... keys) const {
  const auto* record = state::find(this->*state::partOf<Record>.member, keys...);
  return record ? *record : nullptr;
}

template <class Record, class... Keys>
Ref<Record> PropertyStorage::change(Keys... keys) {
  Ref<Record> record = get<Record>(keys...);
  if (record) setDataChanged(state::partOf<Record>.kind);
  return record;
}

// Adds the records of a login message to the player's state. What the message doesn't contain isn't changed.
template <class Message>
void takeLogin(PropertyStorage& store, const Message& message) {
  eachPart([&](const auto& part) {
    using Part = std::decay_t<decltype(part)>;
    if constexpr (std::is_same_v<typename Part::Message, Message>) {
      if constexpr (state::RecordOf<typename Part::Member>::single) {
        if (message.*part.login) store.*part.member = message.*part.login;
      } else {
        eachRecord(message.*part.login, [&](const auto& record) { store.Add(record); });
      }
    }
  });
}
