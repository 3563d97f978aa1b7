#include "codec/StreamIndex.h"

#include <cstdlib>

namespace {
// Both far beyond what the game's own streams have.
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
  if (object.classIndex < 0) throw BadStream();
  return classes_[static_cast<std::size_t>(object.classIndex)];
}

// A writer gives out numbers as it goes, at most one for five bytes.
void StreamIndex::add(int32 id, std::size_t position, int32 classIndex) {
  auto at = static_cast<std::size_t>(std::abs(static_cast<int64>(id)));
  if (!at || at > cursor_.position() / 4) throw BadStream();
  if (at >= objects_.size()) objects_.resize(at + 1 + at / 2);
  if (objects_[at].position) throw BadStream();
  objects_[at] = {static_cast<uint32>(position), classIndex, nullptr};
}

int32 StreamIndex::describe(bool platform) {
  Class made{.name = cursor_.text()};
  std::size_t count = cursor_.count();
  if (count > mostMembers) throw BadStream();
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
  return static_cast<int32>(classes_.size()) - 1;
}

void StreamIndex::record(int depth) {
  if (depth > deepest) throw BadStream();
  std::size_t start = cursor_.position();
  auto tag = cursor_.get<RecordTag>();
  switch (tag) {
    case RecordTag::Library:
      cursor_.take(4);
      cursor_.text();
      if (depth) record(depth);
      return;
    case RecordTag::ClassAgain: {
      auto id = cursor_.get<int32>();
      int32 classIndex = object(cursor_.get<int32>()).classIndex;
      if (classIndex < 0) throw BadStream();
      if (id > 0) add(id, cursor_.position(), classIndex);
      return members(classes_[static_cast<std::size_t>(classIndex)], depth);
    }
    case RecordTag::PlatformClass:
    case RecordTag::LibraryClass: {
      auto id = cursor_.get<int32>();
      int32 classIndex = describe(tag == RecordTag::PlatformClass);
      add(id, cursor_.position(), classIndex);
      return members(classes_[static_cast<std::size_t>(classIndex)], depth);
    }
    case RecordTag::String:
      add(cursor_.get<int32>(), start);
      cursor_.text();
      return;
    case RecordTag::Reference:
      cursor_.take(4);
      [[fallthrough]];
    case RecordTag::Null:
      if (!depth) throw BadStream();
      return;
    case RecordTag::PlainArray: {
      add(cursor_.get<int32>(), start);
      std::size_t count = cursor_.count();
      cursor_.take(count * plainSize(cursor_.get<uint8>()));
      return;
    }
    case RecordTag::StringArray:
      add(cursor_.get<int32>(), start);
      return elements(cursor_.count(), depth);
    case RecordTag::Array: {
      add(cursor_.get<int32>(), start);
      if (cursor_.get<uint8>() != 0 || cursor_.get<int32>() != 1) throw BadStream();  // one dimension
      std::size_t count = cursor_.count();
      auto element = cursor_.get<MemberTag>();
      if (element != MemberTag::PlatformClass && element != MemberTag::LibraryClass) throw BadStream();
      cursor_.text();
      if (element == MemberTag::LibraryClass) cursor_.take(4);
      return elements(count, depth);
    }
    default:
      throw BadStream();
  }
}

void StreamIndex::members(const Class& described, int depth) {
  if (described.plainSize) return void(cursor_.take(described.plainSize));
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
