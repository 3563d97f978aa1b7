#include "codec/StreamIndex.h"

#include <algorithm>
#include <cstdlib>

namespace {
// Both limits are far above what the game's own streams need.
constexpr int deepest = 16;  // records within records
constexpr std::size_t mostMembers = 256;

uint8 plainSize(uint8 tag) {
  for (auto form : plainForms)
    if (form.tag == tag) return form.size;
  throw BadStream();
}
}  // namespace

std::string_view StreamCursor::text() {
  std::size_t length = 0;
  for (int shift = 0;; shift += 7) {
    auto byte = get<uint8>();
    length |= static_cast<std::size_t>(byte & 0x7F) << shift;
    if (byte < 0x80) break;
    if (shift == 28) throw BadStream();
  }
  return {take(length), length};
}

StreamIndex::StreamIndex(std::string_view bytes) : cursor_(bytes) {
  if (cursor_.get<RecordTag>() != RecordTag::Header) throw BadStream();
  root_ = cursor_.get<int32>();
  cursor_.take(12);
  while (static_cast<RecordTag>(*cursor_.take(1)) != RecordTag::End) {
    cursor_.moveTo(cursor_.position() - 1);
    record(0);
  }
}

StreamIndex::Object& StreamIndex::object(int32 id) {
  auto at = static_cast<std::size_t>(std::abs(static_cast<int64>(id)));
  if (at >= objects_.size() || !objects_[at].position) throw BadStream();
  return objects_[at];
}

StreamIndex::Class& StreamIndex::classOf(const Object& object) {
  if (object.tag != RecordTag::ClassAgain) throw BadStream();
  return classes_[object.count];
}

// Adds an object. Objects are numbered from 1, and each takes at least five bytes. So if a number is too high
// for its position, the stream is broken.
void StreamIndex::add(int32 id, RecordTag tag, std::size_t count) {
  auto at = static_cast<std::size_t>(std::abs(static_cast<int64>(id)));
  if (!at || at > std::min(cursor_.position() / 4, mostObjects)) throw BadStream();
  if (at >= objects_.size()) objects_.resize(at + 1 + at / 2);
  if (objects_[at].position) throw BadStream();
  objects_[at] = {tag, static_cast<uint32>(cursor_.position()), static_cast<uint32>(count), nullptr};
}

std::size_t StreamIndex::describe(bool platform) {
  Class made{.name = cursor_.text()};
  std::size_t count = cursor_.count();
  described_ += 4 + count;  // a class takes as much memory as a few members
  if (count > std::min(mostMembers, cursor_.left()) || described_ > mostObjects) throw BadStream();
  made.members.resize(count);
  for (auto& member : made.members) member.name = cursor_.text();
  for (auto& member : made.members) member.tag = cursor_.get<MemberTag>();
  bool plain = true;
  for (auto& member : made.members) {
    plain &= member.tag == MemberTag::Plain;
    switch (member.tag) {
      case MemberTag::Plain:
        member.plain = cursor_.get<uint8>();
        made.plainSize += member.size = plainSize(member.plain);
        break;
      case MemberTag::PlainArray:
        member.plain = cursor_.get<uint8>();
        break;
      case MemberTag::PlatformClass:
        cursor_.text();
        break;
      case MemberTag::LibraryClass:
        cursor_.text();
        cursor_.take(4);
        break;
      case MemberTag::String:
      case MemberTag::StringArray:
        break;
      default:
        throw BadStream();
    }
  }
  if (!plain) made.plainSize = 0;
  if (!platform) cursor_.take(4);
  classes_.push_back(std::move(made));
  return classes_.size() - 1;
}

void StreamIndex::record(int depth) {
  if (depth > deepest) throw BadStream();
  auto tag = cursor_.get<RecordTag>();
  if (tag == RecordTag::Null || tag == RecordTag::Reference) {
    if (!depth) throw BadStream();
    if (tag == RecordTag::Reference) cursor_.take(4);
    return;
  }
  auto id = cursor_.get<int32>();
  switch (tag) {
    case RecordTag::Library:
      cursor_.text();
      if (depth) record(depth);  // inside a record, the value follows the library's name
      return;
    case RecordTag::ClassAgain: {
      const Object& first = object(cursor_.get<int32>());
      const Class& described = classOf(first);
      if (id > 0) add(id, tag, first.count);
      return members(described, depth);
    }
    case RecordTag::PlatformClass:
    case RecordTag::LibraryClass: {
      std::size_t classIndex = describe(tag == RecordTag::PlatformClass);
      add(id, RecordTag::ClassAgain, classIndex);
      return members(classes_[classIndex], depth);
    }
    case RecordTag::String:
      add(id, tag, 0);
      cursor_.text();
      return;
    case RecordTag::PlainArray: {
      std::size_t count = cursor_.count();
      add(id, tag, count);
      cursor_.take(count * plainSize(cursor_.get<uint8>()));
      return;
    }
    case RecordTag::StringArray: {
      std::size_t count = cursor_.count();
      add(id, tag, count);
      return elements(count, depth);
    }
    case RecordTag::Array: {
      if (cursor_.get<uint8>() != 0 || cursor_.get<int32>() != 1) throw BadStream();  // number of dimensions
      std::size_t count = cursor_.count();
      auto element = cursor_.get<MemberTag>();
      if (element != MemberTag::PlatformClass && element != MemberTag::LibraryClass) throw BadStream();
      cursor_.text();
      if (element == MemberTag::LibraryClass) cursor_.take(4);
      add(id, tag, count);
      return elements(count, depth);
    }
    default:
      throw BadStream();
  }
}

void StreamIndex::members(const Class& described, int depth) {
  if (described.plainSize) {
    cursor_.take(described.plainSize);
    return;
  }
  for (const auto& member : described.members) {
    if (member.tag == MemberTag::Plain)
      cursor_.take(member.size);
    else
      record(depth + 1);
  }
}

void StreamIndex::elements(std::size_t count, int depth) {
  while (count) {
    auto tag = cursor_.get<RecordTag>();
    std::size_t taken = 1;
    if (tag == RecordTag::Nulls || tag == RecordTag::ManyNulls) {
      taken = tag == RecordTag::Nulls ? cursor_.get<uint8>() : cursor_.count();
      nulls_ += taken;
      if (!taken || taken > count || nulls_ > mostNulls) throw BadStream();
    } else {
      cursor_.moveTo(cursor_.position() - 1);
      record(depth + 1);
    }
    count -= taken;
  }
}
