// Returns a stream of `record`, which is `state` or contains it. In this stream, `places` keys refer to the
// same map, which has `entries` entries. The stream is small, but a reader needs much memory if it copies the
// map for each key.
//
//   PropertyStorage state;
//   std::string stream = withSharedMaps(state, state, 100'000, 0);
#pragma once

#include <stdexcept>

#include "codec/Stream.h"
#include "records/PropertyStorage.h"

template <class Record>
std::string withSharedMaps(const Record& record, PropertyStorage& state, int32 places, int32 entries) {
  constexpr int32 firstKey = 0x5A000000;  // found nowhere else in the stream
  for (int32 i = 0; i < places; ++i) state.HeroPassiveList[firstKey + i].makePresent();
  for (int32 i = 0; i < entries; ++i) state.HeroPassiveList[firstKey][i];
  std::string stream = writeStream(wireTypeOf<Record>(), &record), first;
  std::size_t at = 0;
  for (int32 key = firstKey; key < firstKey + places; ++key) {
    const std::string mark = std::string(reinterpret_cast<const char*>(&key), sizeof key) + "\x09";
    at = stream.find(mark, at);
    if (at == stream.npos) throw std::logic_error("a place is missing");
    at += mark.size();
    if (first.empty()) first = stream.substr(at, 4);
    stream.replace(at, 4, first);
  }
  return stream;
}
