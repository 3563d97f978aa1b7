#include "codec/Stream.h"

#include <algorithm>

#include "codec/StreamIndex.h"

const WireType* streamType(std::string_view bytes) {
  try {
    StreamIndex index(bytes);
    return findWireType(index.classOf(index.object(index.root())).name);
  } catch (const BadStream&) {
    return nullptr;
  }
}

std::string writeMember(const WireType& type, const void* record, std::string_view name) {
  auto field = std::ranges::find(type.fields, name, &WireType::Field::name);
  auto place = static_cast<const char*>(record) + field->offset;
  if (field->type->kind != WireKind::Object)
    return field->type->slots(place).absent() ? "" : writeStream(*field->type, place);
  auto target = field->type->target(place).record;
  return target ? writeStream(*field->type, target) : "";
}

bool readMember(std::string_view bytes, const WireType& type, void* record, std::string_view name) {
  auto field = std::ranges::find(type.fields, name, &WireType::Field::name);
  if (field == type.fields.end()) return false;
  auto place = static_cast<char*>(record) + field->offset;
  bool object = field->type->kind == WireKind::Object;
  if (readStream(bytes, *field->type, object ? field->type->create(place) : place)) return true;
  field->type->clear(place);
  return false;
}
