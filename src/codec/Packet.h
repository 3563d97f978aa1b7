// A message as it travels: its number, and one record in packed form.
#pragma once

#include <string_view>

#include "base/Types.h"

struct Packet {
  int32 protocol = 0;  // a PROTOCOL, unless the peer made it up
  int32 seqNo = 0;     // 0 in every request
  std::string_view payload;
};
