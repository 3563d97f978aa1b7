// Values as streams: the content of packets and saved files.
#pragma once

#include <string>
#include <string_view>

#include "codec/WireType.h"

// Returns a value as a stream. For an object, `value` points to the record itself, not to a reference to it.
std::string writeStream(const WireType& type, const void* value);

// Reads a stream into `value`. Returns false if the bytes aren't a stream of this type; then don't use the
// value.
bool readStream(std::string_view bytes, const WireType& type, void* value);

// Returns the type of the value in the stream, or null if there is none or it is unknown.
const WireType* streamType(std::string_view bytes);

// Writes one member of a record as a stream of its own, as in saved states. An absent member gives no bytes,
// and a member that can't be read becomes absent.
std::string writeMember(const WireType& type, const void* record, std::string_view name);
bool readMember(std::string_view bytes, const WireType& type, void* record, std::string_view name);

template <class Record>
std::string writeMember(const Record& record, std::string_view name) {
  return writeMember(wireTypeOf<Record>(), &record, name);
}
template <class Record>
bool readMember(std::string_view bytes, Record& record, std::string_view name) {
  return readMember(bytes, wireTypeOf<Record>(), &record, name);
}
