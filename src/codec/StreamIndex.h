// The first pass through a stream. It checks that the stream is valid and finds its objects, so that the
// second pass can read them by type, in any order.
#pragma once

#include <cstring>
#include <deque>
#include <string_view>
#include <vector>

#include "codec/StreamFormat.h"

// Thrown if the bytes aren't a stream, or not one of the expected type.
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
    uint8 plain;  // the kind of number
    uint8 size;   // of the number
  };
  struct Class {
    std::string_view name;
    std::vector<Member> members;
    std::size_t plainSize = 0;       // of all members together, if all are numbers
    const WireType* type = nullptr;  // set when the class has been recognised
  };
  struct Object {
    RecordTag tag{};        // ClassAgain for all records, even for one that also describes its class
    uint32 position = 0;    // of its members, elements or text; 0: there is no object
    uint32 count = 0;       // number of elements; for a record, the index of its class
    void* place = nullptr;  // where it was first stored; later references share it
  };

  explicit StreamIndex(std::string_view bytes);

  int32 root() const { return root_; }
  // object() throws BadStream if there is no such object, and classOf() if the object isn't a record.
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

// Limits the nulls in a stream. A few bytes can stand for many nulls, so a short stream could fill the
// memory.
inline constexpr std::size_t mostNulls = 1 << 16;
// Limits the objects in a stream. A player's whole state has far fewer.
inline constexpr std::size_t mostObjects = 1 << 20;
