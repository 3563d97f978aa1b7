#include <algorithm>
#include <limits>
#include <optional>

#include "base/DateTime.h"
#include "base/Text.h"
#include "base/Utf8.h"
#include "codec/Stream.h"
#include "codec/StreamIndex.h"

namespace {

const int64 lastTick = DateTime().addTicks(std::numeric_limits<int64>::max()).ticks();

bool sameClass(const WireType& type, const StreamIndex::Class& found) {
  // A map's last member contains its entries. If the map was never filled, the stream leaves this member out.
  std::size_t count = found.members.size();
  if (count != type.fields.size() && !(type.kind == WireKind::Map && count == 3)) return false;
  if (found.name != type.name) return false;
  for (std::size_t i = 0; i < count; ++i) {
    const WireType& wanted = *type.fields[i].type;
    const auto& member = found.members[i];
    if (member.name != type.fields[i].name || member.tag != memberTag(wanted)) return false;
    if (isPlain(wanted.kind) && member.plain != plainForm(wanted.kind).tag) return false;
  }
  return true;
}

Text validText(std::string_view text) {
  if (std::ranges::all_of(text, [](char sign) { return static_cast<signed char>(sign) >= 0; })) return text;
  std::string valid;
  for (auto rest = text; !rest.empty();) {
    auto before = rest;
    bool bad = takeCharacter(rest) == 0xFFFD;
    valid += bad ? "\uFFFD" : before.substr(0, before.size() - rest.size());
  }
  return valid;
}

// Reads the values, after StreamIndex has found where each object is. Begins at the root and follows its
// references. No record can contain one of its own type, so this ends. An object or text that several places
// share is read once; a shared list or map is read again for each place.
class StreamReader {
 public:
  explicit StreamReader(std::string_view bytes)
      : index_(bytes), cursor_(bytes), allowance_(4 * bytes.size() + 2 * mostNulls * sizeof(Text)) {}

  void read(const WireType& type, void* place) {
    if (type.kind > WireKind::Object) return refer(type, place, index_.root());
    enter(type, index_.object(index_.root()));
    members(type, static_cast<char*>(place));
  }

 private:
  using Object = StreamIndex::Object;

  RecordTag tag() {
    auto tag = cursor_.get<RecordTag>();
    for (; tag == RecordTag::Library; tag = cursor_.get<RecordTag>()) {
      cursor_.take(4);
      cursor_.text();
    }
    return tag;
  }

  void check(const WireType& type, const Object& object) {
    auto& found = index_.classOf(object);
    if (found.type == &type) return;
    if (found.type || !sameClass(type, found)) throw BadStream();
    found.type = &type;
  }
  void enter(const WireType& type, const Object& object) {
    check(type, object);
    cursor_.moveTo(object.position);
  }

  void members(const WireType& type, char* record) {
    for (const auto& field : type.fields) value(*field.type, record + field.offset);
  }

  void value(const WireType& type, char* place) {
    switch (type.kind) {
      case WireKind::Bool:
        *reinterpret_cast<bool*>(place) = *cursor_.take(1) != 0;
        return;
      case WireKind::UInt8:
        *place = *cursor_.take(1);
        return;
      case WireKind::Int16:
        std::memcpy(place, cursor_.take(2), 2);
        return;
      case WireKind::Int32:
        std::memcpy(place, cursor_.take(4), 4);
        return;
      case WireKind::Int64:
      case WireKind::Double:
        std::memcpy(place, cursor_.take(8), 8);
        return;
      case WireKind::DateTime: {
        auto bits = cursor_.get<uint64>();
        auto ticks = static_cast<int64>(bits & ~uint64{0} >> 2);
        if (ticks > lastTick) throw BadStream();
        *reinterpret_cast<DateTime*>(place) = DateTime(ticks, static_cast<DateTimeKind>(bits >> 62));
        return;
      }
      case WireKind::Text:
        return string(*reinterpret_cast<Text*>(place));
      case WireKind::Enumeration:
      case WireKind::Value:
        return inlineRecord(type, place);
      default:
        switch (tag()) {
          case RecordTag::Null:
            return type.clear(place);
          case RecordTag::Reference:
            return refer(type, place, cursor_.get<int32>());
          default:
            throw BadStream();
        }
    }
  }

  void inlineRecord(const WireType& type, char* place) {
    auto kind = tag();
    auto id = cursor_.get<int32>();
    if (kind == RecordTag::ClassAgain)
      check(type, index_.object(cursor_.get<int32>()));
    else if (kind == RecordTag::PlatformClass || kind == RecordTag::LibraryClass)
      enter(type, index_.object(id));
    else
      throw BadStream();
    members(type, place);
  }

  void string(Text& place) {
    auto kind = tag();
    if (kind == RecordTag::Null) {
      place = Text();
      return;
    }
    if (kind != RecordTag::String && kind != RecordTag::Reference) throw BadStream();
    auto& object = index_.object(cursor_.get<int32>());
    if (object.tag != RecordTag::String) throw BadStream();
    if (kind == RecordTag::String) cursor_.text();
    if (object.place) {
      place = *static_cast<const Text*>(object.place);
      return;
    }
    std::size_t back = cursor_.position();
    cursor_.moveTo(object.position);
    place = validText(cursor_.text());
    object.place = &place;
    cursor_.moveTo(back);
  }

  void refer(const WireType& type, void* place, int32 id) {
    auto& object = index_.object(id);
    if (type.kind == WireKind::Object && object.place) {
      check(type, object);
      return type.share(place, object.place);
    }
    std::size_t back = cursor_.position();
    switch (type.kind) {
      case WireKind::Object:
        enter(type, object);
        object.place = place;
        members(type, static_cast<char*>(type.create(place)));
        break;
      case WireKind::List: {
        enter(type, object);
        const auto& items = reference();
        array(*type.fields[0].type, place, items, cursor_.count());
        break;
      }
      case WireKind::Map: {
        enter(type, object);
        cursor_.take(4);
        reference();  // the comparer, which doesn't matter
        cursor_.take(4);
        bool table = index_.classOf(object).members.size() == type.fields.size();
        if (table)
          pairs(*type.fields[3].type, place, reference());
        else
          type.fill(place, 0, WireType::Empty::Present);
        break;
      }
      default:
        array(type, place, object, {});
    }
    cursor_.moveTo(back);
  }
  const Object& reference() {
    if (tag() != RecordTag::Reference) throw BadStream();
    return index_.object(cursor_.get<int32>());
  }

  // Reads the wanted number of elements, or all. Arrays in lists have spare room at their end.
  void array(const WireType& type, void* place, const Object& object, std::optional<std::size_t> wanted) {
    const WireType& element = *type.element;
    auto wantedTag = isPlain(element.kind)            ? RecordTag::PlainArray
                     : element.kind == WireKind::Text ? RecordTag::StringArray
                                                      : RecordTag::Array;
    if (object.tag != wantedTag || wanted > object.count) throw BadStream();
    std::size_t count = wanted.value_or(object.count);
    cursor_.moveTo(object.position);

    spend(count * element.size + element.name.size());
    char* at = type.fill(place, count, WireType::Empty::Emptied);
    if (isPlain(element.kind)) {
      auto form = plainForm(element.kind);
      if (cursor_.get<uint8>() != form.tag) throw BadStream();
      if (element.size == form.size && element.kind != WireKind::Bool && count)
        std::memcpy(at, cursor_.take(count * form.size), count * form.size);
      else
        for (; count; --count, at += element.size) value(element, at);
      return;
    }
    bool nullable = element.kind == WireKind::Text || element.kind == WireKind::Object;
    while (count) {
      std::size_t nulls = nullable ? nullRun() : 0;
      if (!nulls) value(element, at);
      std::size_t taken = std::min(std::max<std::size_t>(nulls, 1), count);
      count -= taken;
      at += taken * element.size;
    }
  }
  std::size_t nullRun() {
    auto tag = cursor_.get<RecordTag>();
    if (tag == RecordTag::Nulls) return cursor_.get<uint8>();
    if (tag == RecordTag::ManyNulls) return cursor_.count();
    cursor_.moveTo(cursor_.position() - 1);
    return 0;
  }

  void pairs(const WireType& type, void* place, const Object& object) {
    array(type, place, object, {});
    auto slots = type.slots(place);
    const WireType& key = *type.element->fields[0].type;
    std::vector<int64> keys(slots.count);
    for (std::size_t i = 0; i < slots.count; ++i)
      std::memcpy(&keys[i], slots.first + i * type.element->size, key.size);
    std::ranges::sort(keys);
    if (std::ranges::adjacent_find(keys) != keys.end()) throw BadStream();
  }

  // Limits the memory. A short hostile stream could fill it: by referring to one long list from many places,
  // or with nulls of one byte where large records should be.
  void spend(std::size_t memory) {
    if (memory > allowance_) throw BadStream();
    allowance_ -= memory;
  }

  StreamIndex index_;
  StreamCursor cursor_;
  std::size_t allowance_;  // bytes of memory for the elements of arrays
};

}  // namespace

bool readStream(std::string_view bytes, const WireType& type, void* place) {
  try {
    StreamReader(bytes).read(type, place);
    return true;
  } catch (const BadStream&) {
    return false;
  }
}
