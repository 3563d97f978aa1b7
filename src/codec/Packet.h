// A message on the wire: its number and, if it has one, its compressed record.
#pragma once

#include <string_view>

#include "base/Types.h"

struct Packet {
  int32 protocol = 0;  // a PROTOCOL, unless the peer invented it
  int32 seqNo = 0;     // 0 in all requests and answers
  std::string_view payload;
};
