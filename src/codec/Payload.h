// Records as payloads of packets: the length of the compressed bytes, then the compressed stream.
#pragma once

#include <optional>

#include "codec/Stream.h"

std::string packStream(std::string_view stream);

// Removes a payload from the bytes and returns its stream, or nothing if the payload is broken or incomplete.
// The stream is valid until the same thread unpacks another one.
std::optional<std::string_view> unpackStream(std::string_view& bytes);

template <class Record>
std::string writePayload(const Record& record) {
  return packStream(writeStream(wireTypeOf<Record>(), &record));
}

// Removes the payload from the bytes and reads it into the record. If it can't be read or contains a record
// of another type, this one becomes empty and the function returns false.
template <class Record>
bool readPayload(std::string_view& bytes, Record& record) {
  record = Record();
  auto stream = unpackStream(bytes);
  if (stream && readStream(*stream, wireTypeOf<Record>(), &record)) return true;
  record = Record();
  return false;
}
