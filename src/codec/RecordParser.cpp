#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cstring>
#include <optional>
#include <unordered_map>
#include <vector>

#include "base/DateTime.h"
#include "base/Enum.h"
#include "base/Text.h"
#include "codec/RecordText.h"
#include "codec/StreamIndex.h"

namespace {

// A line such as "Name: type = value" or "[index], 2 entries", and the lines that are indented below it.
struct Line {
  std::size_t number;
  std::string_view text;
  std::vector<Line> below;
};

class RecordParser {
 public:
  void read(std::string_view text, const WireType& type, char* value) {
    Line root = lines(text);
    if (type.kind == WireKind::Object)
      record(type, value, root, "");
    else
      content(type, value, root, root.text.substr(std::min(root.text.size(), type.label().size())), "");
  }

 private:
  [[noreturn]] static void fail(const Line& line, std::string_view what) {
    throw RecordTextError(fmt::format("line {}: {}: {}", line.number, what, line.text));
  }

  static Line lines(std::string_view text) {
    std::vector<Line> open;  // the last line of each depth
    auto close = [&](std::size_t depth) {
      for (; open.size() > depth; open.pop_back())
        if (open.size() > 1) open[open.size() - 2].below.push_back(std::move(open.back()));
    };
    for (std::size_t number = 1; !text.empty(); ++number) {
      auto line = text.substr(0, text.find('\n'));
      text.remove_prefix(std::min(line.size() + 1, text.size()));
      auto indent = std::min(line.find_first_not_of(' '), line.size());
      line.remove_prefix(indent);
      if (line.empty() || line.front() == '#') continue;
      std::size_t depth = indent / 2;
      if (depth > open.size() || (depth == 0 && !open.empty()))
        fail({number, line, {}}, "this line is indented wrongly");
      close(depth);
      open.push_back({number, line, {}});
    }
    if (open.empty()) throw RecordTextError("there is no text");
    close(1);
    return std::move(open.front());
  }

  static bool take(std::string_view& text, std::string_view start) {
    if (!text.starts_with(start)) return false;
    text.remove_prefix(start.size());
    return true;
  }

  void record(const WireType& type, char* value, const Line& line, const std::string& path) {
    for (const auto& below : line.below) {
      auto text = below.text;
      auto name = text.substr(0, text.find(':'));
      const WireType::Field* field = nullptr;
      for (const auto& known : type.fields)
        if (known.name == name) field = &known;
      if (!field) fail(below, "the record has no such member");
      text.remove_prefix(name.size());
      if (!take(text, ": " + field->type->label())) fail(below, "the member is of another type");
      content(*field->type, value + field->offset, below, text,
              path.empty() ? std::string(name) : fmt::format("{}.{}", path, name));
    }
  }

  // Reads a value from a line into `place`. `text` is the part of the line after the type or the index.
  void content(const WireType& type, char* place, const Line& line, std::string_view text,
               const std::string& path) {
    bool given = take(text, " = ");
    switch (type.kind) {
      case WireKind::Text:
        if (!given) fail(line, "a text is missing");
        return string(*reinterpret_cast<Text*>(place), line, text, path);
      case WireKind::Value:
        return record(type, place, line, path);
      case WireKind::Object:
        if (take(text, "the same object as ")) return type.share(place, known(line, text, &type));
        if (given) return type.clear(place);
        record(type, static_cast<char*>(type.create(place)), line, path);
        places_[path] = {&type, place};
        return;
      case WireKind::Array:
      case WireKind::List:
      case WireKind::Map:
        if (given) return type.clear(place);
        return container(type, place, line, text, path);
      default:
        return plain(type, place, line, text);
    }
  }

  const void* known(const Line& line, std::string_view path, const WireType* type) {
    auto found = places_.find(std::string(path));
    if (found == places_.end() || found->second.type != type) fail(line, "no earlier value matches this one");
    return found->second.place;
  }

  void string(Text& place, const Line& line, std::string_view text, const std::string& path) {
    if (text.starts_with("null")) {
      place = Text();
      return;
    }
    if (!take(text, "\"")) fail(line, "a masked or broken text can't be read");
    std::string value;
    for (; !text.empty() && text.front() != '"'; text.remove_prefix(1)) {
      if (text.size() >= 4 && take(text, "\\x")) {
        value += static_cast<char>(number<int>(line, text.substr(0, 2), 16));
        text.remove_prefix(1);
      } else {
        if (text.front() == '\\' && text.size() > 1) text.remove_prefix(1);
        value += text.front();
      }
    }
    if (!take(text, "\"")) fail(line, "the text has no end");
    if (take(text, ", the same object as "))
      place = *static_cast<const Text*>(known(line, text, nullptr));
    else
      place = value;
    places_[path] = {nullptr, &place};
  }

  template <class T>
  static T number(const Line& line, std::string_view text, auto... base) {
    T value{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, base...);
    if (error != std::errc() || end != text.data() + text.size())
      fail(line, "this isn't a number of the right type");
    return value;
  }
  // Reads a whole number. Enumerations and date-times have it in brackets.
  static int64 wholeNumber(const Line& line, std::string_view text) {
    auto bracket = text.rfind('(');
    if (bracket != text.npos && text.ends_with(')')) {
      text = text.substr(bracket + 1, text.size() - bracket - 2);
      take(text, "ticks ");
    }
    return number<int64>(line, text);
  }

  static void plain(const WireType& type, char* place, const Line& line, std::string_view text) {
    switch (type.kind) {
      case WireKind::Bool:
        *reinterpret_cast<bool*>(place) = text == "true";
        return;
      case WireKind::Double: {
        auto value = number<double>(line, text);
        std::memcpy(place, &value, sizeof value);
        return;
      }
      case WireKind::DateTime: {
        auto kind = text.find(" utc (") != text.npos           ? DateTimeKind::Utc
                    : text.find(" local (") != text.npos       ? DateTimeKind::Local
                    : text.find(" local again (") != text.npos ? DateTimeKind::LocalAgain
                                                               : DateTimeKind::Unspecified;
        *reinterpret_cast<DateTime*>(place) = DateTime(wholeNumber(line, text), kind);
        return;
      }
      default: {
        int64 value = wholeNumber(line, text);
        std::memcpy(place, &value, type.size);
      }
    }
  }

  // Reads the entries. The count in the text is only for people.
  void container(const WireType& type, char* place, const Line& line, std::string_view text,
                 const std::string& path) {
    const WireType& element = *type.element;
    if (element.kind < WireKind::Text) return numbers(type, place, line, text);

    std::vector<std::string_view> indexes;
    std::size_t count = 0;
    for (const auto& below : line.below) {
      auto end = below.text.find(']');
      if (below.text.front() != '[' || end == below.text.npos) fail(below, "an index in brackets is missing");
      indexes.push_back(below.text.substr(1, end - 1));
      if (type.kind == WireKind::Map)
        ++count;
      else
        count = std::max(count, lastIndex(below, indexes.back()) + 1);
    }
    bool emptied = text.ends_with(", emptied");
    char* first = type.fill(place, count, emptied ? WireType::Empty::Emptied : WireType::Empty::Present);
    for (std::size_t i = 0; i < indexes.size(); ++i) {
      const Line& below = line.below[i];
      auto rest = below.text.substr(indexes[i].size() + 2);
      std::string at = fmt::format("{}[{}]", path, indexes[i]);
      if (type.kind == WireKind::Map) {
        char* entry = first + i * element.size;
        const auto& value = element.fields[1];
        plain(*element.fields[0].type, entry, below, indexes[i]);
        content(*value.type, entry + value.offset, below, rest, at);
      } else if (indexes[i].find(" to ") == std::string_view::npos) {
        content(element, first + lastIndex(below, indexes[i]) * element.size, below, rest, at);
      }
    }
  }
  static std::size_t lastIndex(const Line& line, std::string_view index) {
    if (auto to = index.find(" to "); to != index.npos) index.remove_prefix(to + 4);
    auto last = number<std::size_t>(line, index);
    if (last >= mostObjects) fail(line, "this index is too high");
    return last;
  }

  void numbers(const WireType& type, char* place, const Line& line, std::string_view text) {
    const WireType& element = *type.element;
    auto equals = text.find(" = ");
    text = equals == text.npos ? std::string_view() : text.substr(equals + 3);
    bool bytes = element.kind == WireKind::UInt8;
    std::vector<std::string_view> items;
    while (!text.empty()) {
      items.push_back(text.substr(0, text.find(bytes ? ' ' : ',')));
      text.remove_prefix(std::min(items.back().size() + (bytes ? 1 : 2), text.size()));
    }
    char* at = type.fill(place, items.size(), WireType::Empty::Present);
    for (auto item : items) {
      if (bytes)
        *at = static_cast<char>(number<int>(line, item, 16));
      else
        plain(element, at, line, item);
      at += element.size;
    }
  }

  struct Known {
    const WireType* type;  // null for texts
    const void* place;
  };
  std::unordered_map<std::string, Known> places_;
};

}  // namespace

const WireType* recordTextType(std::string_view text) {
  while (text.starts_with('#')) text.remove_prefix(std::min(text.find('\n'), text.size() - 1) + 1);
  text = text.substr(0, text.find('\n'));
  int open = 0;
  for (std::size_t i = 0; i < text.size(); ++i) {
    open += text[i] == '<' ? 1 : text[i] == '>' ? -1 : 0;
    if (text[i] == ',' && !open) text = text.substr(0, i);
  }
  return findLabelledType(text);
}

void readRecordText(std::string_view text, const WireType& type, void* value) {
  RecordParser().read(text, type, static_cast<char*>(value));
}
