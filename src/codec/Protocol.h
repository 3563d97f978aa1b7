// The messages between client and server, made from the rows of Messages.inc.
#pragma once

#include <span>
#include <string_view>
#include <type_traits>

#include "base/Enum.h"

// Client and server can only work together if both have the same version.
inline constexpr const char* gameVersion = "0.55";

#define MESSAGE(Id, Name, Record, ...) struct Record;
#include "codec/Messages.inc"
#undef MESSAGE

enum class PROTOCOL : int32 {
  BEGIN = 0,
#define MESSAGE(Id, Name, ...) Name = Id,
#include "codec/Messages.inc"
#undef MESSAGE
  END
};
inline constexpr std::string_view enumName(const PROTOCOL*) { return "PROTOCOL"; }
const EnumNames& namesOf(const PROTOCOL*);

struct Message {
  enum Busy : uint8 { Keeps, Shows, Hides };
  enum Refusal : uint8 {
    Silent,  // the player isn't informed; also for messages that aren't refusals
    Told,    // the player sees the reason
    Heard    // the player sees the reason, and screens receive it by failed()
  };
  // What a message is for. The number of a request (..._REQ) is followed by those of the message that answers
  // it (..._RES) and of the one that refuses it (..._FAIL).
  enum Role : int32 { Asks, Answers, Refuses, Tells };

  PROTOCOL id;
  std::string_view name;
  std::string_view record;  // its name on the wire; empty if the message has no record
  Busy busy;
  Refusal refusal = Silent;

  Role role() const;
  // Returns the request that this message answers or refuses.
  PROTOCOL request() const { return static_cast<PROTOCOL>(static_cast<int32>(id) - role()); }
};

// Returns all messages, sorted by their numbers.
std::span<const Message> messages();
// Returns the message with this number, or null if there is none.
const Message* findMessage(int32 id);
// Returns the message that answers or refuses a request, or null if there is none.
const Message* replyTo(PROTOCOL request, Message::Role role = Message::Answers);

// Returns the number of the message that carries the record. The live ranking of the world boss uses the same
// records as its normal ranking: for the live one, pass the number to send() yourself.
template <class T>
constexpr PROTOCOL protocolOf() {
#define MESSAGE(Id, Name, Record, ...)     \
  if constexpr (std::is_same_v<T, Record>) \
    return PROTOCOL::Name;                 \
  else
#include "codec/Messages.inc"
#undef MESSAGE
  static_assert(!sizeof(T*), "no message carries this record");
}
