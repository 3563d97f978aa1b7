// Returns a stream of `record`, which is `state` or contains it. In this stream, `places` keys refer to the
// same map, which has `entries` entries. The stream is small, but the state is large when it is written
// again, because then each key has a map of its own.
//
//   PropertyStorage state;
//   std::string stream = withSharedMaps(state, state, 20'000, 1);
#pragma once

#include <stdexcept>

#include "codec/Stream.h"
#include "records/PropertyStorage.h"

template <class Record>
std::string withSharedMaps(const Record& record, PropertyStorage& state, int32 places, int32 entries) {
  constexpr int32 firstKey = 0x5A000000;  // found nowhere else in the stream
  const int32 lastKey = firstKey + places - 1;
  for (int32 key = firstKey; key <= lastKey; ++key) state.HeroPassiveList[key].makePresent();
  const auto passive = std::make_shared<HeroPassiveProperty>();
  for (int32 i = 0; i < entries; ++i) state.HeroPassiveList[lastKey][i] = passive;
  std::string stream = writeStream(wireTypeOf<Record>(), &record), last;
  std::size_t at = stream.npos;
  for (int32 key = lastKey; key >= firstKey; --key) {
    const std::string mark = std::string(reinterpret_cast<const char*>(&key), sizeof key) + "\x09";
    at = stream.rfind(mark, at);
    if (at == stream.npos) throw std::logic_error("a place is missing");
    const std::size_t reference = at + mark.size();
    if (last.empty()) last = stream.substr(reference, 4);
    stream.replace(reference, 4, last);
  }
  return stream;
}
