// The messages between client and server, made from the rows of Messages.inc.
#pragma once

#include <span>
#include <string_view>
#include <type_traits>

#include "base/Enum.h"

// Client and server play together only if theirs is the same.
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
    Silent,  // nothing happens by itself, as with all that is no refusal
    Told,    // the player is told the reason
    Heard    // and then the screens hear it by failed()
  };

  PROTOCOL id;
  std::string_view name;
  std::string_view record;  // its name on the wire; empty when the message carries none
  Busy busy;
  Refusal refusal = Silent;
};

// All messages by their number.
std::span<const Message> messages();
// Null for a number that no message has.
const Message* findMessage(int32 id);

// The message that carries a record. The two records of the world boss ranking serve a second message as
// well, the live ranking, which has to be named.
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
