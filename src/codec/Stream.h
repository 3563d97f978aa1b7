// Values as streams: the content of packets and of saved files.
#pragma once

#include <string>
#include <string_view>

#include "codec/WireType.h"

// Of an object the record itself is given, of any other type the value.
std::string writeStream(const WireType& type, const void* value);

// False when the bytes are no stream of this type; the value is then of no use.
bool readStream(std::string_view bytes, const WireType& type, void* value);

// The type whose value the stream holds; null when it is none or an unknown one.
const WireType* streamType(std::string_view bytes);

// One member of a record as a stream of its own, as saved states have it. An absent one gives no bytes, and
// one that can't be read is absent.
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
