// Records as the payload of a packet: the length of the compressed bytes, then the compressed stream.
#pragma once

#include "codec/WireType.h"

// These know the type from its description; the templates below are for everybody else.
std::string writePayload(const WireType& type, const void* record);
bool readPayload(std::string_view& bytes, const WireType& type, void* record);

template <class Record>
std::string writePayload(const Record& record) {
  return writePayload(wireTypeOf<Record>(), &record);
}

// Takes the payload off the bytes. Whatever is wrong with it, the record is then empty and the result false;
// the bytes behind a payload of sound length are reached all the same.
template <class Record>
bool readPayload(std::string_view& bytes, Record& record) {
  record = Record();
  if (readPayload(bytes, wireTypeOf<Record>(), &record)) return true;
  record = Record();
  return false;
}
