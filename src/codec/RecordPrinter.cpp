#include <fmt/format.h>

#include <cstring>
#include <iterator>
#include <unordered_map>

#include "base/DateTime.h"
#include "base/Enum.h"
#include "base/Text.h"
#include "codec/RecordText.h"

namespace {

constexpr std::string_view kindNames[] = {"unspecified", "utc", "local", "local again"};

int64 wholeNumber(const char* place, std::size_t size) {
  int64 value = 0;
  std::memcpy(&value, place, size);
  int unused = 64 - static_cast<int>(size) * 8;
  return size == 1 ? value : value << unused >> unused;
}

std::string quoted(std::string_view text) {
  std::string out = "\"";
  for (char sign : text) {
    if (sign == '"' || sign == '\\')
      (out += '\\') += sign;
    else if (static_cast<unsigned char>(sign) < 0x20)
      out += fmt::format("\\x{:02x}", sign);
    else
      out += sign;
  }
  return out + '"';
}

class RecordPrinter {
 public:
  explicit RecordPrinter(Secrets secrets) : secrets_(secrets) {}

  std::string print(const WireType& type, const char* value) {
    out_ = type.label();
    if (type.kind == WireKind::Object)
      record(type, value, "", 1);
    else
      content(type, value, "", 1);
    return out_ + "\n";
  }

 private:
  template <class... Args>
  void add(fmt::format_string<Args...> format, Args&&... args) {
    fmt::format_to(std::back_inserter(out_), format, std::forward<Args>(args)...);
  }
  void line(int depth, std::string_view start) { add("\n{:{}}{}", "", depth * 2, start); }

  // Whether the object has been printed before. If so, sets samePath_ to the path at which it was printed
  // first.
  bool metBefore(const void* identity, const std::string& path) {
    auto [at, added] = paths_.try_emplace(identity, path);
    if (!added) samePath_ = &at->second;
    return !added;
  }

  void record(const WireType& type, const char* value, const std::string& path, int depth) {
    if (type.fields.empty()) out_ += ", no fields";
    for (const auto& field : type.fields) {
      line(depth, field.name);
      add(": {}", field.type->label());
      std::string below = path.empty() ? std::string(field.name) : fmt::format("{}.{}", path, field.name);
      content(*field.type, value + field.offset, below, depth + 1);
    }
  }

  void content(const WireType& type, const char* place, const std::string& path, int depth) {
    switch (type.kind) {
      case WireKind::Text: {
        auto& text = *reinterpret_cast<const Text*>(place);
        if (text.absent()) return add(" = null");
        bool masked = type.secret && secrets_ == Secrets::Masked && !text.empty();
        add(" = {}", masked ? "***" : quoted(text));
        if (!text.empty() && metBefore(text.identity(), path)) add(", the same object as {}", *samePath_);
        return;
      }
      case WireKind::Value:
        return record(type, place, path, depth);
      case WireKind::Object: {
        auto target = type.target(place).record;
        if (!target) return add(" = null");
        if (metBefore(target, path)) return add(" = the same object as {}", *samePath_);
        return record(type, static_cast<const char*>(target), path, depth);
      }
      case WireKind::Array:
      case WireKind::List:
      case WireKind::Map:
        return container(type, place, path, depth);
      default:
        out_ += " = ";
        return plain(type, place);
    }
  }

  void plain(const WireType& type, const char* place) {
    switch (type.kind) {
      case WireKind::Bool:
        return add("{}", *place != 0);
      case WireKind::Double: {
        double value = 0;
        std::memcpy(&value, place, sizeof value);
        return add("{}", value);
      }
      case WireKind::DateTime: {
        auto& time = *reinterpret_cast<const DateTime*>(place);
        return add("{} {} (ticks {})", time.text(), kindNames[static_cast<int>(time.kind())], time.ticks());
      }
      case WireKind::Enumeration: {
        auto value = wholeNumber(place, type.size);
        auto member = type.members->find(value);
        return add("{} ({})", member ? member->name : "?", value);
      }
      default:
        return add("{}", wholeNumber(place, type.size));
    }
  }

  void container(const WireType& type, const char* place, const std::string& path, int depth) {
    auto slots = type.slots(place);
    if (slots.absent()) return add(" = null");
    const WireType& element = *type.element;
    if (type.kind == WireKind::Map)
      add(", {} {}{}", slots.count, slots.count == 1 ? "entry" : "entries",
          slots.empty == WireType::Empty::Emptied ? ", emptied" : "");
    else
      add(", {} {}", type.kind == WireKind::List ? "size" : "length", slots.count);

    const char* at = slots.first;
    if (element.kind < WireKind::Text) {
      for (std::size_t i = 0; i < slots.count; ++i, at += element.size) {
        bool bytes = element.kind == WireKind::UInt8;
        out_ += i == 0 ? " = " : bytes ? " " : ", ";
        if (bytes)
          add("{:02x}", static_cast<unsigned char>(*at));
        else
          plain(element, at);
      }
      return;
    }
    for (std::size_t i = 0; i < slots.count;) {
      const char* value = at + i * element.size;
      std::size_t next = i + 1;
      std::string index;
      const WireType* valueType = &element;
      if (type.kind == WireKind::Map) {
        std::swap(index, out_);
        plain(*element.fields[0].type, value);
        std::swap(index, out_);
        valueType = element.fields[1].type;
        value += element.fields[1].offset;
      } else {
        while (next < slots.count && isNull(element, value) && isNull(element, at + next * element.size))
          ++next;
        index = next == i + 1 ? std::to_string(i) : fmt::format("{} to {}", i, next - 1);
      }
      line(depth, fmt::format("[{}]", index));
      content(*valueType, value, fmt::format("{}[{}]", path, index), depth + 1);
      if (next > i + 1) add(", {} times", next - i);
      i = next;
    }
  }
  static bool isNull(const WireType& type, const char* place) {
    if (type.kind == WireKind::Text) return reinterpret_cast<const Text*>(place)->absent();
    return type.kind == WireKind::Object && !type.target(place).record;
  }

  Secrets secrets_;
  std::string out_;
  std::unordered_map<const void*, std::string> paths_;
  const std::string* samePath_ = nullptr;
};

}  // namespace

std::string recordText(const WireType& type, const void* value, Secrets secrets) {
  return RecordPrinter(secrets).print(type, static_cast<const char*>(value));
}
