#include "codec/Protocol.h"

#include <algorithm>

const EnumNames& namesOf(const PROTOCOL*) {
  static const EnumNames names(
      "BEGIN = 0,"
#define MESSAGE(Id, Name, ...) #Name " = " #Id ","
#include "codec/Messages.inc"
#undef MESSAGE
      "END");
  return names;
}

std::span<const Message> messages() {
  using enum Message::Busy;
  using enum Message::Refusal;
  constexpr auto carried = [](std::string_view record) {
    return record.ends_with(".NoRecord") ? std::string_view() : record;
  };
  static constexpr Message all[] = {
#define MESSAGE(Id, Name, Record, ...) {PROTOCOL::Name, #Name, carried("GameStruct." #Record), __VA_ARGS__},
#include "codec/Messages.inc"
#undef MESSAGE
  };
  return all;
}

Message::Role Message::role() const {
  if (name.ends_with("_REQ")) return Asks;
  if (name.ends_with("_RES")) return Answers;
  return name.ends_with("_FAIL") ? Refuses : Tells;
}

const Message* findMessage(int32 id) {
  auto all = messages();
  auto at = std::ranges::lower_bound(all, static_cast<PROTOCOL>(id), {}, &Message::id);
  return at != all.end() && at->id == static_cast<PROTOCOL>(id) ? &*at : nullptr;
}

const Message* replyTo(PROTOCOL request, Message::Role role) {
  const Message* reply = findMessage(static_cast<int32>(request) + role);
  return reply && reply->role() == role ? reply : nullptr;
}
