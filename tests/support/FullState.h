// Makes the state of a player after two years: every part has records, some thousands in all. One seed always
// makes the same state.
#pragma once

#include "base/Random.h"
#include "records/StateRules.h"

namespace full_state {

struct Filler {
  Random& random;

  void fill(std::string_view, bool& value) { value = random.chance(0.5); }
  void fill(std::string_view, uint8& value) { value = static_cast<uint8>(random.range(0, 3)); }
  void fill(std::string_view, int16& value) { value = static_cast<int16>(random.range(0, 400)); }
  void fill(std::string_view, int32& value) { value = random.range(0, 20'000); }
  void fill(std::string_view name, int64& value) {
    value = name == "UserNo" ? 1001 : random.range(0, 5'000'000);
  }
  void fill(std::string_view, double& value) { value = random.range(0.0, 1e15); }
  void fill(std::string_view, DateTime& value) {
    value = DateTime(2024, 3, 14).addSeconds(random.range(0, 730 * 86'400));
  }
  void fill(std::string_view name, Text& value) { value = fmt::format("{} {}", name, random.range(0, 1000)); }
  template <NamedEnum E>
  void fill(std::string_view, E& value) {
    value = members<E>()[random.range(0, static_cast<int32>(members<E>().size()) - 1)].value;
  }
  template <class T>
  void fill(std::string_view name, Array<T>& slots) {
    for (T& slot : slots) fill(name, slot);
  }

  template <class T>
  Ref<T> record() {
    auto made = std::make_shared<T>();
    T::eachField(*made, [&](std::string_view name, auto& member) { fill(name, member); });
    return made;
  }
};

inline int32 recordsOf(PropertySyncType kind) {
  switch (kind) {
    case PropertySyncType::ACHIEVEMENT:
      return 2000;
    case PropertySyncType::EQUIPMENT:
      return 900;
    case PropertySyncType::JEWEL:
      return 400;
    case PropertySyncType::ITEM:
    case PropertySyncType::CONTENT_QUOTA:
    case PropertySyncType::MASTERY:
      return 240;
    case PropertySyncType::SKILL:
    case PropertySyncType::TATTOO:
    case PropertySyncType::BAGUA:
      return 120;
    default:
      return 30;
  }
}

// Sets the record's keys to their `n`-th combination, because two records of a part can't have the same keys.
// A key without a fixed range has three values, but the last key has as many as needed.
template <class Record, class Keys>
void number(Record& record, const Keys& keys, int32 n) {
  std::size_t left = std::tuple_size_v<Keys>;
  auto set = [&](const auto& key) {
    bool bounded = key.first > std::numeric_limits<int32>::min();
    int32 width = bounded ? key.last - key.first + 1 : left > 1 ? 3 : n + 1;
    using Value = decltype(std::invoke(key.read, record));
    if constexpr (std::is_lvalue_reference_v<Value>)
      std::invoke(key.read, record) = static_cast<std::decay_t<Value>>((bounded ? key.first : 1) + n % width);
    n /= width;
    --left;
  };
  std::apply([&](const auto&... key) { (set(key), ...); }, keys);
}

}  // namespace full_state

inline Ref<PropertyStorage> makeFullState(uint64 seed = 1) {
  Random random(seed);
  full_state::Filler filler{random};
  auto store = std::make_shared<PropertyStorage>(true);
  eachPart([&](const auto& part) {
    using Member = typename std::decay_t<decltype(part)>::Member;
    using Record = typename state::RecordOf<Member>::Type;
    if constexpr (state::RecordOf<Member>::single) {
      (*store).*part.member = filler.record<Record>();
    } else {
      for (int32 n = 0; n < full_state::recordsOf(part.kind); ++n) {
        auto record = filler.record<Record>();
        full_state::number(*record, part.keys, n);
        store->Add(record);
      }
    }
  });
  return store;
}
