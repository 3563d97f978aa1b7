// What the codec knows of a type: enough to write, read and print its values without naming the type. It is
// made from the declarations of the records, once a program.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/Types.h"

class EnumNames;

enum class WireKind : uint8 {
  // Numbers
  Bool,
  UInt8,
  Int16,
  Int32,
  Int64,
  Double,
  DateTime,
  Text,
  // Records that stand in their place
  Enumeration,
  Value,
  // What others refer to. A comparer is what a peer's map compares its keys with; we have none.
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
  // What an array, list or map holds: elements or entries, one `size` of their type behind the other.
  enum class Empty : uint8 { Absent, Present, Emptied };
  struct Slots {
    char* first;
    std::size_t count;
    Empty empty;  // which kind of empty it is; present when it isn't
    bool absent() const { return empty == Empty::Absent; }
  };
  struct Target {
    void* record;  // null when the reference is absent
    bool shared;   // others may refer to it, too
  };

  WireKind kind;
  std::string name;  // on the wire
  bool platform;     // the platform's type, not one of the record library
  std::size_t size;  // of one value in memory; of the reference to an object
  int number = 0;    // every type has its own, from 0

  // Members in the order of the wire. Those of lists and maps have no place in memory, but their elements do:
  // the array among the members works on the list or map itself.
  std::vector<Field> fields;
  const WireType* element = nullptr;   // of arrays, lists and maps; a map's is an entry of key and value
  const EnumNames* members = nullptr;  // of an enumeration
  bool secret = false;                 // a text that dumps mask

  void* (*construct)() = nullptr;
  void (*destroy)(void* value) = nullptr;
  // Arrays, lists and maps. To fill is to replace what was there by new elements; a new map has all keys 0.
  Slots (*slots)(const void* container) = nullptr;
  char* (*fill)(void* container, std::size_t count, Empty empty) = nullptr;
  // References to objects
  Target (*target)(const void* ref) = nullptr;
  void* (*create)(void* ref) = nullptr;
  void (*share)(void* ref, const void* other) = nullptr;  // with no other one the reference becomes absent

  // With the library, as other types name it among their arguments.
  std::string qualifiedName() const;
  // Short, for people: "List<PetProperty>".
  std::string label() const;
  // A new value on its own, of an object the record itself. Null for types that are only parts of others.
  std::shared_ptr<void> make() const;
  // Makes a container or a reference absent.
  void clear(void* place) const;
};

inline constexpr std::string_view recordLibrary =
    "GameStruct, Version=1.0.0.0, Culture=neutral, PublicKeyToken=null";
inline constexpr std::string_view platformLibrary =
    "mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089";

// The types that messages carry or reach, by their name on the wire or by their label. Null for any other.
const WireType* findWireType(std::string_view name);
const WireType* findLabelledType(std::string_view label);
int wireTypeCount();

// Throws when no message reaches the record.
const WireType& wireTypeOf(std::string_view recordName);
template <class Record>
const WireType& wireTypeOf() {
  static const WireType& type = wireTypeOf(Record::recordName);
  return type;
}
