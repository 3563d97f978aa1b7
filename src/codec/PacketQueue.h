// A queue of packets whose contents are in one block of memory. clear() keeps the block for the next packets.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "codec/Packet.h"

class PacketQueue {
 public:
  void add(const Packet& packet) {
    bytes_ += packet.payload;
    entries_.push_back({packet.protocol, packet.seqNo, bytes_.size()});
  }
  std::size_t bytes() const { return bytes_.size(); }
  bool empty() const { return entries_.empty(); }
  void clear() {
    entries_.clear();
    bytes_.clear();
  }
  // Calls `take` with each packet in order. A packet is only valid during its call.
  template <class Take>
  void each(Take take) const {
    std::size_t begin = 0;
    for (const Entry& entry : entries_) {
      take(Packet{entry.protocol, entry.seqNo, std::string_view(bytes_).substr(begin, entry.end - begin)});
      begin = entry.end;
    }
  }

 private:
  struct Entry {
    int32 protocol, seqNo;
    std::size_t end;
  };
  std::vector<Entry> entries_;
  std::string bytes_;
};
