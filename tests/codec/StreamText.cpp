#include "StreamText.h"

#include <fmt/format.h>

#include <cstring>
#include <map>
#include <stdexcept>
#include <vector>

namespace {

class StreamPrinter {
 public:
  explicit StreamPrinter(std::string_view bytes) : bytes_(bytes) {}

  std::string print() {
    while (!bytes_.empty()) record(0);
    return out_;
  }

 private:
  struct Member {
    std::string name;
    int tag;
    int plain;
  };
  struct Class {
    std::string name;
    std::vector<Member> members;
  };

  template <class T>
  T get() {
    T value;
    if (bytes_.size() < sizeof value) throw std::runtime_error("the stream ends early");
    std::memcpy(&value, bytes_.data(), sizeof value);
    bytes_.remove_prefix(sizeof value);
    return value;
  }
  int byte() { return get<unsigned char>(); }
  int number() { return get<int>(); }
  std::string text() {
    std::size_t length = 0;
    for (int shift = 0, part = 0x80; part & 0x80; shift += 7)
      length |= std::size_t((part = byte()) & 0x7F) << shift;
    std::string value(bytes_.substr(0, length));
    bytes_.remove_prefix(length);
    return value;
  }

  int renumbered(int id) {
    if (silent_) return 0;
    int number = static_cast<int>(numbers_.try_emplace(std::abs(id), numbers_.size() + 1).first->second);
    return id < 0 ? -number : number;
  }
  template <class... Args>
  void line(int depth, fmt::format_string<Args...> format, Args&&... args) {
    if (!silent_)
      out_ += std::string(depth * 2, ' ') + fmt::format(format, std::forward<Args>(args)...) + "\n";
  }

  std::string typeInfo(int tag, int* plain = nullptr) {
    switch (tag) {
      case 0:
      case 7: {
        int kind = byte();
        if (plain) *plain = kind;
        return std::to_string(kind);
      }
      case 3:
        return text();
      case 4: {
        std::string name = text();
        return fmt::format("{} of library {}", name, renumbered(number()));
      }
      default:
        return "";
    }
  }

  std::string plain(int kind) {
    switch (kind) {
      case 1:
      case 2:
        return std::to_string(byte());
      case 7:
        return std::to_string(get<short>());
      case 8:
        return std::to_string(number());
      case 6:
        return fmt::format("{}", get<double>());
      default:
        return fmt::format("{:x}", get<unsigned long long>());
    }
  }

  void members(const Class& described, int depth) {
    int items = 0;
    for (const auto& member : described.members) {
      bool list = described.name.find("Generic.List") != std::string::npos;
      bool map = described.name.find("Generic.Dictionary") != std::string::npos;
      if (member.tag != 0) {
        line(depth, "{}:", member.name);
        int id = record(depth + 1);
        if (list) items = id;
        continue;
      }
      std::string value = plain(member.plain);
      if (list && member.name == "_size") sizes_[items] = std::stoi(value);
      if (!(list && member.name == "_version") && !(map && member.name == "Version"))
        line(depth, "{} = {}", member.name, value);
    }
  }

  void elements(int id, int count, int depth) {
    int used = sizes_.contains(id) ? sizes_[id] : count;
    for (int i = 0; i < count;) {
      bool before = silent_;
      silent_ |= i >= used;
      int tag = static_cast<unsigned char>(bytes_.front());
      if (tag == 13 || tag == 14) {
        byte();
        int nulls = tag == 13 ? byte() : number();
        line(depth, "{} times null in record {}", std::min(nulls, used - i), tag);
        i += nulls;
      } else {
        record(depth);
        ++i;
      }
      silent_ = before;
    }
  }

  // Returns the number of the object that is here or is referred to.
  int record(int depth) {
    int tag = byte();
    int id = tag == 10 || tag == 11 ? 0 : number();
    switch (tag) {
      case 0:
        line(depth, "header {}", id);
        for (int i = 0; i < 3; ++i) line(depth + 1, "{}", number());
        return id;
      case 12: {
        std::string name = text();
        line(depth, "library {}: {}", renumbered(id), name);
        return depth ? record(depth) : id;
      }
      case 1: {
        const Class& described = classes_.at(std::abs(number()));
        line(depth, "{}: {} again", renumbered(id), described.name);
        classes_[std::abs(id)] = described;
        members(described, depth + 1);
        return id;
      }
      case 4:
      case 5: {
        Class described{text(), std::vector<Member>(static_cast<std::size_t>(number()))};
        std::string all;
        for (auto& member : described.members) member.name = text();
        for (auto& member : described.members) member.tag = byte();
        int own = renumbered(id);
        for (auto& member : described.members) {
          std::string info = typeInfo(member.tag, &member.plain);
          all += fmt::format(" {} {} {};", member.name, member.tag, info);
        }
        int library = tag == 5 ? renumbered(number()) : 0;
        line(depth, "{}: {} with{} library {}", own, described.name, all, library);
        classes_[std::abs(id)] = described;
        members(described, depth + 1);
        return id;
      }
      case 6: {
        std::string value = text();
        line(depth, "{}: \"{}\"", renumbered(id), value);
        return id;
      }
      case 7: {
        int form = byte(), dimensions = number(), count = number(), element = byte();
        int own = renumbered(id), used = sizes_.contains(id) ? sizes_[id] : count;
        std::string info = typeInfo(element);
        line(depth, "{}: array {} {}, {} times {} {}", own, form, dimensions, used, element, info);
        elements(id, count, depth + 1);
        return id;
      }
      case 9:
        line(depth, "refers to {}", renumbered(id));
        return id;
      case 10:
        line(depth, "null");
        return 0;
      case 11:
        line(depth, "end, {} bytes behind it", bytes_.size());
        bytes_ = {};
        return 0;
      case 15: {
        int count = number(), kind = byte(), used = sizes_.contains(id) ? sizes_[id] : count;
        std::string values;
        for (int i = 0; i < count; ++i) {
          std::string value = plain(kind);
          if (i < used) values += " " + value;
        }
        line(depth, "{}: array of {}:{}", renumbered(id), kind, values);
        return id;
      }
      case 17: {
        int count = number();
        line(depth, "{}: array of strings", renumbered(id));
        elements(id, count, depth + 1);
        return id;
      }
      default:
        throw std::runtime_error(fmt::format("unknown record {}", tag));
    }
  }

  std::string_view bytes_;
  std::string out_;
  std::map<int, int> numbers_;  // printed numbers, counted from 1, by those in the stream
  std::map<int, Class> classes_;
  std::map<int, int> sizes_;  // sizes of lists, by the number of their array
  bool silent_ = false;
};

}  // namespace

std::string streamText(std::string_view bytes) { return StreamPrinter(bytes).print(); }
