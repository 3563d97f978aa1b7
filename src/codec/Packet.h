// A message on the wire: its number and, if it has one, its compressed record.
#pragma once

#include <string_view>

#include "base/Types.h"

struct Packet {
  int32 protocol = 0;  // a PROTOCOL, unless the peer invented it
  int32 seqNo = 0;     // the place in the order; 0: not numbered, as all messages of the game and its server
  std::string_view payload;
};
