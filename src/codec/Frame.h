// How messages are sent: in frames of at most 4096 bytes, each with a header of 10 bytes.
//
//   int32 size of the frame   int32 sequence number   int16 protocol   payload
//
// A longer message is sent in fragments. These are frames with a protocol number of their own, and with this
// payload:
//
//   int16 count   int16 index   int16 protocol   int32 size of the whole message   its bytes
//
// All numbers are little-endian.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "codec/Packet.h"

class Clock;

namespace frame {
inline constexpr std::size_t header = 10;
inline constexpr std::size_t largest = 4096;
inline constexpr std::size_t largestMessage = 131'072;
inline constexpr std::size_t largestPayload = largestMessage - header;

inline constexpr int16 fragment = -9999;
inline constexpr std::size_t fragmentHeader = 10;
inline constexpr std::size_t fragmentData = largest - header - fragmentHeader;
inline constexpr std::size_t fragments = 127;  // the most in one message
}  // namespace frame

// Appends the message in as many frames as needed. Returns false and appends nothing if it is too large.
bool appendFrames(std::string& out, const Packet& packet);

// Puts the fragments of a message together, in whatever order they arrive. The fragments of two messages must
// not be mixed.
class PacketReassembler {
 public:
  explicit PacketReassembler(const Clock& clock) : clock_(clock) {}

  // Returns the message that this fragment completes, or null if it completes none. The message is valid
  // until the next call. Invalid and repeated fragments are ignored.
  const Packet* add(const Packet& fragment);

 private:
  static constexpr double patience = 30;  // longest pause between two fragments, in seconds

  const Clock& clock_;
  double lastCame_ = 0;
  std::size_t expected_ = 0, received_ = 0;  // `expected_` is 0 if no message has begun
  std::size_t size_ = 0;                     // bytes in the parts received so far
  int32 announced_ = 0;
  std::vector<std::string> parts_;  // never shrinks, so that its memory is used again
  std::string whole_;
  Packet packet_;
};

// Splits the received bytes into messages.
class FrameReader {
 public:
  explicit FrameReader(const Clock& clock) : reassembler_(clock) {}

  // Calls `take` with each complete message. Returns false if the stream is broken and can't go on.
  bool read(std::string_view bytes, const std::function<void(const Packet&)>& take);

 private:
  std::string rest_;
  PacketReassembler reassembler_;
};
