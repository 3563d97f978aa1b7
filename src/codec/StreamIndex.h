// The first walk through a stream: proves that it holds together and finds the objects in it, so that the
// second one can read them by type in any order.
#pragma once

#include <cstring>
#include <deque>
#include <string_view>
#include <vector>

#include "codec/StreamFormat.h"

// Ends a walk through bytes that are no stream, or none of the wanted type.
struct BadStream {};

class StreamCursor {
 public:
  explicit StreamCursor(std::string_view bytes) : bytes_(bytes) {}

  std::size_t position() const { return at_; }
  void moveTo(std::size_t position) { at_ = position; }
  std::size_t left() const { return bytes_.size() - at_; }

  const char* take(std::size_t count) {
    if (count > left()) throw BadStream();
    at_ += count;
    return bytes_.data() + at_ - count;
  }
  template <class T>
  T get() {
    T value;
    std::memcpy(&value, take(sizeof value), sizeof value);
    return value;
  }
  std::size_t count() {
    auto value = get<int32>();
    if (value < 0) throw BadStream();
    return static_cast<std::size_t>(value);
  }
  std::string_view text();

 private:
  std::string_view bytes_;
  std::size_t at_ = 0;
};

class StreamIndex {
 public:
  struct Member {
    std::string_view name;
    MemberTag tag;
    uint8 plain;  // what kind of number it is
    uint8 size;   // of the number
  };
  struct Class {
    std::string_view name;
    std::vector<Member> members;
    std::size_t plainSize = 0;       // of all members together, when they are numbers
    const WireType* type = nullptr;  // the one that it was found to be
  };
  struct Object {
    RecordTag tag{};        // ClassAgain for the records of all classes
    uint32 position = 0;    // of its members, elements or text; 0: there is no object
    uint32 count = 0;       // of the elements; which class it is
    void* place = nullptr;  // of the reference or text that was read from it first
  };

  explicit StreamIndex(std::string_view bytes);

  int32 root() const { return root_; }
  // They throw when there is none.
  Object& object(int32 id);
  Class& classOf(const Object& object);

 private:
  void add(int32 id, RecordTag tag, std::size_t count);
  std::size_t describe(bool platform);
  void record(int depth);
  void members(const Class& described, int depth);
  void elements(std::size_t count, int depth);

  StreamCursor cursor_;
  int32 root_ = 0;
  std::deque<Class> classes_;
  std::vector<Object> objects_;  // by id
  std::size_t nulls_ = 0, described_ = 0;
};

// Runs of nulls cost no bytes, so a stream may hold only so many of them.
inline constexpr std::size_t mostNulls = 1 << 16;
// A hundred times what a player's whole state has.
inline constexpr std::size_t mostObjects = 1 << 20;
