#include <cstring>
#include <unordered_map>

#include "base/DateTime.h"
#include "base/Text.h"
#include "codec/Stream.h"
#include "codec/StreamFormat.h"

namespace {

// The stream of a map contains the size of its hash table: the first of these prime numbers that is enough
// for all entries.
constexpr int32 tableSizes[] = {3,    7,     17,    37,    89,     197,    431,    919,     1931,    4049,
                                8419, 17519, 36353, 75431, 156437, 324449, 672827, 1395263, 2893249, 5999471};

int32 tableSize(std::size_t entries) {
  for (int32 size : tableSizes)
    if (static_cast<std::size_t>(size) >= entries) return size;
  return static_cast<int32>(entries);
}

// Plain values are written inside the record that contains them. Objects get a number when they are first
// referred to, and follow after that record in the order of their numbers.
class StreamWriter {
 public:
  StreamWriter() : classes_(static_cast<std::size_t>(wireTypeCount())) { out_.reserve(4096); }

  std::string write(const WireType& type, const void* place) {
    tag(RecordTag::Header);
    for (int32 number : {1, -1, 1, 0}) put(number);
    objects_.push_back({&type, place, number()});
    for (std::size_t i = 0; i < objects_.size(); ++i) object(objects_[i]);
    tag(RecordTag::End);
    return std::move(out_);
  }

 private:
  struct Object {
    const WireType* type;
    const void* place;
    int32 id;
  };
  struct Class {
    int32 first = 0;  // number of the record that describes it
    std::size_t members = 0;
  };

  int32 number() { return ++lastNumber_; }

  template <class T>
  void put(T value) {
    out_.append(reinterpret_cast<const char*>(&value), sizeof value);
  }
  void tag(auto value) { out_.push_back(static_cast<char>(value)); }
  void text(std::string_view value) {
    std::size_t length = value.size();
    for (; length > 0x7F; length >>= 7) out_.push_back(static_cast<char>(length | 0x80));
    out_.push_back(static_cast<char>(length));
    out_.append(value);
  }

  // Writes the name of the record library, once, before the first record that refers to it.
  void library() {
    if (library_) return;
    library_ = number();
    tag(RecordTag::Library);
    put(library_);
    text(recordLibrary);
  }

  void head(const WireType& type, int32 id, std::size_t members) {
    Class& known = classes_[static_cast<std::size_t>(type.number)];
    if (known.first && known.members == members) {
      tag(RecordTag::ClassAgain);
      put(id);
      put(known.first);
      return;
    }
    if (!known.first) known = {id, members};
    bool named = !type.platform;
    for (std::size_t i = 0; i < members; ++i)
      named |= memberTag(*type.fields[i].type) == MemberTag::LibraryClass;
    if (named) library();

    tag(type.platform ? RecordTag::PlatformClass : RecordTag::LibraryClass);
    put(id);
    text(type.name);
    put(static_cast<int32>(members));
    for (std::size_t i = 0; i < members; ++i) text(type.fields[i].name);
    for (std::size_t i = 0; i < members; ++i) tag(memberTag(*type.fields[i].type));
    for (std::size_t i = 0; i < members; ++i) typeInfo(*type.fields[i].type);
    if (!type.platform) put(library_);
  }
  void typeInfo(const WireType& type) {
    switch (memberTag(type)) {
      case MemberTag::Plain:
        return tag(plainForm(type.kind).tag);
      case MemberTag::PlainArray:
        return tag(plainForm(type.element->kind).tag);
      case MemberTag::PlatformClass:
        return text(type.name);
      case MemberTag::LibraryClass:
        text(type.name);
        return put(library_);
      default:
        return;
    }
  }

  void members(const WireType& type, const char* record) {
    for (const auto& field : type.fields) value(*field.type, record + field.offset);
  }

  void value(const WireType& type, const char* place) {
    switch (type.kind) {
      case WireKind::Bool:
      case WireKind::UInt8:
        return out_.push_back(*place);
      case WireKind::Int16:
        out_.append(place, 2);
        return;
      case WireKind::Int32:
        out_.append(place, 4);
        return;
      case WireKind::Int64:
      case WireKind::Double:
        out_.append(place, 8);
        return;
      case WireKind::DateTime: {
        auto& time = *reinterpret_cast<const DateTime*>(place);
        return put(static_cast<uint64>(time.ticks()) | static_cast<uint64>(time.kind()) << 62);
      }
      case WireKind::Text:
        return string(*reinterpret_cast<const Text*>(place));
      case WireKind::Enumeration:
      case WireKind::Value:
        head(type, -number(), type.fields.size());
        return members(type, place);
      case WireKind::Object: {
        auto [record, shared] = type.target(place);
        if (!record) return tag(RecordTag::Null);
        return reference(shared ? known(record, type, record) : later(type, record));
      }
      default:
        if (type.slots(place).absent()) return tag(RecordTag::Null);
        return reference(later(type, place));
    }
  }

  void reference(int32 id) {
    tag(RecordTag::Reference);
    put(id);
  }
  int32 later(const WireType& type, const void* place) {
    objects_.push_back({&type, place, number()});
    return lastNumber_;
  }
  int32 known(const void* identity, const WireType& type, const void* place) {
    auto [at, added] = shared_.try_emplace(identity, 0);
    return added ? at->second = later(type, place) : at->second;
  }

  void string(const Text& value) {
    if (value.absent()) return tag(RecordTag::Null);
    if (value.shared()) {
      auto [at, added] = shared_.try_emplace(value.identity(), lastNumber_ + 1);
      if (!added) return reference(at->second);
    }
    tag(RecordTag::String);
    put(number());
    text(value.str());
  }

  void object(Object object) {
    const auto& [type, place, id] = object;
    switch (type->kind) {
      case WireKind::Array:
        return array(*type, place, id);
      case WireKind::List: {
        auto count = static_cast<int32>(type->slots(place).count);
        head(*type, id, type->fields.size());
        reference(later(*type->fields[0].type, place));
        put(count);
        return put(count);
      }
      case WireKind::Map: {
        auto [first, count, empty] = type->slots(place);
        bool table = count || empty == WireType::Empty::Emptied;
        head(*type, id, table ? 4 : 3);
        put(static_cast<int32>(count));
        const WireType& comparer = *type->fields[1].type;
        reference(known(&comparer, comparer, nullptr));
        put(table ? tableSize(count) : 0);
        if (table) reference(later(*type->fields[3].type, place));
        return;
      }
      default:
        head(*type, id, type->fields.size());
        return members(*type, static_cast<const char*>(place));
    }
  }

  void array(const WireType& type, const void* place, int32 id) {
    const WireType& element = *type.element;
    auto [first, count, empty] = type.slots(place);
    auto length = static_cast<int32>(count);
    switch (memberTag(type)) {
      case MemberTag::PlainArray:
        tag(RecordTag::PlainArray);
        put(id);
        put(length);
        typeInfo(type);
        break;
      case MemberTag::StringArray:
        tag(RecordTag::StringArray);
        put(id);
        put(length);
        break;
      default:
        if (!element.platform) library();
        tag(RecordTag::Array);
        put(id);
        tag(0);  // an array with one dimension
        put(int32{1});
        put(length);
        tag(memberTag(element));
        typeInfo(element);
    }
    std::size_t nulls = 0;
    for (const char* at = first; count; --count, at += element.size) {
      if (isNull(element, at)) {
        ++nulls;
        continue;
      }
      nullRun(nulls);
      nulls = 0;
      value(element, at);
    }
    nullRun(nulls);
  }
  static bool isNull(const WireType& type, const char* place) {
    if (type.kind == WireKind::Text) return reinterpret_cast<const Text*>(place)->absent();
    return type.kind == WireKind::Object && !type.target(place).record;
  }
  void nullRun(std::size_t count) {
    if (!count) return;
    if (count == 1) return tag(RecordTag::Null);
    tag(count < 256 ? RecordTag::Nulls : RecordTag::ManyNulls);
    if (count < 256)
      tag(count);
    else
      put(static_cast<int32>(count));
  }

  std::string out_;
  std::vector<Object> objects_;
  std::vector<Class> classes_;
  std::unordered_map<const void*, int32> shared_;
  int32 lastNumber_ = 0;
  int32 library_ = 0;
};

}  // namespace

std::string writeStream(const WireType& type, const void* place) { return StreamWriter().write(type, place); }
