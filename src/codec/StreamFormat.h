// The numbers that mark the kinds of records and members in a stream.
#pragma once

#include "codec/WireType.h"

enum class RecordTag : uint8 {
  Header = 0,
  ClassAgain = 1,     // a record whose class was described earlier
  PlatformClass = 4,  // also describes the class, as LibraryClass does
  LibraryClass = 5,
  String = 6,
  Array = 7,
  Reference = 9,
  Null = 10,
  End = 11,
  Library = 12,
  Nulls = 13,  // up to 255
  ManyNulls = 14,
  PlainArray = 15,
  StringArray = 17,
};

enum class MemberTag : uint8 {
  Plain = 0,
  String = 1,
  PlatformClass = 3,
  LibraryClass = 4,
  StringArray = 6,
  PlainArray = 7,
};

// How a type of number is written: its tag, and the size of one value in bytes.
struct PlainForm {
  uint8 tag;
  uint8 size;
};
constexpr PlainForm plainForms[] = {{1, 1}, {2, 1}, {7, 2}, {8, 4}, {9, 8}, {6, 8}, {13, 8}};

constexpr bool isPlain(WireKind kind) { return kind <= WireKind::DateTime; }
constexpr PlainForm plainForm(WireKind kind) { return plainForms[static_cast<int>(kind)]; }

inline MemberTag memberTag(const WireType& type) {
  if (isPlain(type.kind)) return MemberTag::Plain;
  if (type.kind == WireKind::Text) return MemberTag::String;
  if (type.kind == WireKind::Array && isPlain(type.element->kind)) return MemberTag::PlainArray;
  if (type.kind == WireKind::Array && type.element->kind == WireKind::Text) return MemberTag::StringArray;
  return type.platform ? MemberTag::PlatformClass : MemberTag::LibraryClass;
}
