// Records as the payload of a packet: the length of the compressed bytes, then the compressed stream.
#pragma once

#include <optional>

#include "codec/Stream.h"

std::string packStream(std::string_view stream);

// Takes a payload off the bytes, and nothing when even its length is missing. The stream stays valid until
// the same thread unpacks another one; broken payloads have none.
std::optional<std::string_view> unpackStream(std::string_view& bytes);

template <class Record>
std::string writePayload(const Record& record) {
  return packStream(writeStream(wireTypeOf<Record>(), &record));
}

// Takes the payload off the bytes. When it can't be read or holds another record, this one is empty and the
// result false.
template <class Record>
bool readPayload(std::string_view& bytes, Record& record) {
  record = Record();
  auto stream = unpackStream(bytes);
  if (stream && readStream(*stream, wireTypeOf<Record>(), &record)) return true;
  record = Record();
  return false;
}
