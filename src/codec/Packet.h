// A message on the wire: its number and, if it has one, its compressed record.
#pragma once

#include <string_view>

#include "base/Types.h"

struct Packet {
  int32 protocol = 0;  // a PROTOCOL, unless the peer invented it
  int32 seqNo = 0;     // to sort messages that arrive out of order; always 0 in this game
  std::string_view payload;
};
