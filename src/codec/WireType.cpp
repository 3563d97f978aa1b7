#include "codec/WireType.h"

#include <deque>
#include <stdexcept>
#include <unordered_map>

#include "codec/Describe.h"

namespace {

using Types = std::unordered_map<std::string_view, const WireType*>;

void add(Types& types, const WireType& type) {
  if (!types.emplace(type.name, &type).second) return;
  for (const auto& field : type.fields) add(types, *field.type);
  if (type.element) add(types, *type.element);
}

const Types& allTypes() {
  static const Types types = [] {
    Types made;
    for (const WireType* record : describe::messageRecords()) add(made, *record);
    return made;
  }();
  return types;
}

// Returns the list of all descriptions. newType() adds them during the first call of allTypes(); after that,
// the list never changes.
std::deque<WireType>& storage() {
  static std::deque<WireType> types;
  return types;
}

}  // namespace

int wireTypeCount() { return static_cast<int>(storage().size()); }

const WireType* findWireType(std::string_view name) {
  auto found = allTypes().find(name);
  return found == allTypes().end() ? nullptr : found->second;
}

const WireType* findLabelledType(std::string_view label) {
  for (const auto& [name, type] : allTypes())
    if (type->kind != WireKind::Array && type->label() == label) return type;
  return nullptr;
}

const WireType& wireTypeOf(std::string_view recordName) {
  auto type = findWireType(recordName);
  if (!type) throw std::logic_error("no message has the record " + std::string(recordName));
  return *type;
}

std::string WireType::label() const {
  constexpr std::string_view plain[] = {"bool",  "uint8",  "int16",    "int32",
                                        "int64", "double", "DateTime", "string"};
  switch (kind) {
    case WireKind::List:
      return "List<" + element->label() + ">";
    case WireKind::Map:
      return "Dictionary<" + element->fields[0].type->label() + ", " + element->fields[1].type->label() + ">";
    case WireKind::Array:
      return element->label() + "[]";
    default:
      if (kind <= WireKind::Text) return std::string(plain[static_cast<int>(kind)]);
      return name.substr(name.starts_with("GameStruct.") ? 11 : 0);
  }
}

void WireType::clear(void* place) const {
  if (kind == WireKind::Object)
    share(place, nullptr);
  else
    fill(place, 0, Empty::Absent);
}

std::shared_ptr<void> WireType::make() const {
  return construct ? std::shared_ptr<void>(construct(), destroy) : nullptr;
}

std::string WireType::qualifiedName() const {
  return name + ", " + std::string(platform ? platformLibrary : recordLibrary);
}

namespace describe {

WireType& newType(WireKind kind, std::string_view name, bool platform, std::size_t size) noexcept {
  int number = wireTypeCount();
  return storage().emplace_back(WireType{
      .kind = kind, .name = std::string(name), .platform = platform, .size = size, .number = number});
}

void addField(WireType& record, std::string_view name, const WireType& type, std::size_t offset) noexcept {
  record.fields.push_back({name, &type, offset});
}

WireType& enumeration(std::string_view name, const WireType& number, const EnumNames& members) noexcept {
  std::string space = name == "PACKET_RESULT" ? "" : "GameStruct.";
  WireType& type = newType(WireKind::Enumeration, space + std::string(name), false, number.size);
  addField(type, "value__", number, 0);
  type.members = &members;
  return type;
}

WireType& array(const WireType& element, std::size_t size) noexcept {
  WireType& type = newType(WireKind::Array, element.name + "[]", element.platform, size);
  type.element = &element;
  return type;
}

// Describes a list or a map. Both contain an array, and use its functions to reach their elements.
static WireType& around(const WireType& array, WireKind kind, std::string name) {
  WireType& type = newType(kind, "System.Collections.Generic." + name, true, array.size);
  type.element = array.element;
  type.construct = array.construct;
  type.destroy = array.destroy;
  type.slots = array.slots;
  type.fill = array.fill;
  return type;
}

WireType& listAround(const WireType& items) noexcept {
  WireType& type = around(items, WireKind::List, "List`1[[" + items.element->qualifiedName() + "]]");
  addField(type, "_items", items, 0);
  addField(type, "_size", typeOf<int32>(), 0);
  addField(type, "_version", typeOf<int32>(), 0);
  return type;
}

static std::string arguments(const WireType& key, const WireType& value) {
  return "`2[[" + key.qualifiedName() + "],[" + value.qualifiedName() + "]]";
}

WireType& entry(const WireType& key, const WireType& value, std::size_t valueOffset,
                std::size_t size) noexcept {
  WireType& type =
      newType(WireKind::Value, "System.Collections.Generic.KeyValuePair" + arguments(key, value), true, size);
  addField(type, "key", key, 0);
  addField(type, "value", value, valueOffset);
  return type;
}

// Returns the type of the object that compares a map's keys. The stream of each map must name such an object,
// although we don't need it. All maps with the same type of key share one.
static const WireType& comparer(const WireType& key) {
  std::string name = "System.Collections.Generic.";
  if (key.kind == WireKind::UInt8)
    name += "ByteEqualityComparer";
  else if (key.kind == WireKind::Enumeration)
    name += "EnumEqualityComparer`1[[" + key.qualifiedName() + "]]";
  else
    name += "GenericEqualityComparer`1[[" + key.qualifiedName() + "]]";
  for (const auto& type : storage())
    if (type.name == name) return type;
  return newType(WireKind::Comparer, name, true, 0);
}

WireType& mapAround(const WireType& entries) noexcept {
  const WireType &key = *entries.element->fields[0].type, &value = *entries.element->fields[1].type;
  WireType& type = around(entries, WireKind::Map, "Dictionary" + arguments(key, value));
  addField(type, "Version", typeOf<int32>(), 0);
  addField(type, "Comparer", comparer(key), 0);
  addField(type, "HashSize", typeOf<int32>(), 0);
  addField(type, "KeyValuePairs", entries, 0);
  return type;
}

}  // namespace describe
