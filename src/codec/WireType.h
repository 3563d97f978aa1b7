// Describes a type for the codec, so that the same code can write, read and print values of any type.
// Descriptions are made once, from the declarations of the records.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/Types.h"

class EnumNames;

enum class WireKind : uint8 {
  // Numbers, dates and texts
  Bool,
  UInt8,
  Int16,
  Int32,
  Int64,
  Double,
  DateTime,
  Text,
  // Records that are written in place
  Enumeration,
  Value,
  // Types that are referred to. A map's stream names a comparer for the keys, which we don't need.
  Object,
  Array,
  List,
  Map,
  Comparer,
};

struct WireType {
  struct Field {
    std::string_view name;
    const WireType* type;
    std::size_t offset;  // in the record
  };
  // Emptied: a map that had elements, but has none now. Its stream still contains a list of entries, which is
  // empty. The stream of a map that never had elements has no such list.
  enum class Empty : uint8 { Absent, Present, Emptied };
  // The elements or entries of an array, list or map. They are one after the other in memory, and each takes
  // the `size` of its type.
  struct Slots {
    char* first;
    std::size_t count;
    Empty empty;  // the kind of emptiness; Present if it isn't empty
    bool absent() const { return empty == Empty::Absent; }
  };
  struct Target {
    void* record;  // null if the reference is absent
    bool shared;   // whether other references may point to it, too
  };

  WireKind kind;
  std::string name;  // on the wire
  bool platform;     // its library is platformLibrary, not recordLibrary
  std::size_t size;  // of one value in memory; for an object, of the reference to it
  int number = 0;    // unique: from 0 to wireTypeCount() - 1

  // The members in the order of the wire. There, a list or map is an object with members such as `_items` and
  // `_size`. In memory it has none of these: use slots() and fill() to reach its elements.
  std::vector<Field> fields;
  const WireType* element = nullptr;   // of arrays, lists and maps; for a map, an entry of key and value
  const EnumNames* members = nullptr;  // of an enumeration
  bool secret = false;                 // a text that is masked in dumps

  void* (*construct)() = nullptr;
  void (*destroy)(void* value) = nullptr;
  // For arrays, lists and maps. fill() replaces the elements by new ones; in a new map, all keys are 0.
  Slots (*slots)(const void* container) = nullptr;
  char* (*fill)(void* container, std::size_t count, Empty empty) = nullptr;
  // References to objects
  Target (*target)(const void* ref) = nullptr;
  void* (*create)(void* ref) = nullptr;
  void (*share)(void* ref, const void* other) = nullptr;  // with null, the reference becomes absent

  // Returns the name with its library, as it appears in the names of lists and maps of this type.
  std::string qualifiedName() const;
  // Returns a short name for people: "List<PetProperty>".
  std::string label() const;
  // Returns a new value; for an object, the record itself. Returns null for types that only exist inside
  // others.
  std::shared_ptr<void> make() const;
  // Makes a container or a reference absent.
  void clear(void* place) const;
};

inline constexpr std::string_view recordLibrary =
    "GameStruct, Version=1.0.0.0, Culture=neutral, PublicKeyToken=null";
inline constexpr std::string_view platformLibrary =
    "mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089";

// These find types that messages use, by their name on the wire or by their label. They return null for any
// other type. Arrays are only found by name.
const WireType* findWireType(std::string_view name);
const WireType* findLabelledType(std::string_view label);
int wireTypeCount();

// Throws if no message uses the record.
const WireType& wireTypeOf(std::string_view recordName);
template <class Record>
const WireType& wireTypeOf() {
  static const WireType& type = wireTypeOf(Record::recordName);
  return type;
}
