// How messages lie on the wire: frames of at most 4096 bytes, each behind a header of 10 bytes.
//
//   int32 size of the frame   int32 sequence number   int16 protocol   payload
//
// A message that is longer goes out in fragments, frames of a protocol of their own. Behind their header lie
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
inline constexpr std::size_t fragments = 127;  // at most
}  // namespace frame

// Appends the message in as many frames as it takes. False, and nothing appended, when it is too large.
bool appendFrames(std::string& out, const Packet& packet);

// Puts the fragments of one message together, in whatever order they come.
class PacketReassembler {
 public:
  explicit PacketReassembler(const Clock& clock) : clock_(clock) {}

  // The message that the fragment completes, valid until the next call; null when there is none yet. What
  // can't be a fragment, or has come before, is passed over.
  const Packet* add(const Packet& fragment);

 private:
  static constexpr double patience = 30;  // seconds between two fragments of a message

  const Clock& clock_;
  double lastCame_ = 0;
  std::size_t expected_ = 0, received_ = 0;  // 0 expected: no message has begun
  std::size_t size_ = 0;                     // of the parts that are here
  int32 announced_ = 0;
  std::vector<std::string> parts_;  // only grows, so that its memory serves the next message
  std::string whole_;
  Packet packet_;
};

// Cuts what arrives into messages.
class FrameReader {
 public:
  explicit FrameReader(const Clock& clock) : reassembler_(clock) {}

  // Calls `take` with every message that is complete. False when the stream is broken for good.
  bool read(std::string_view bytes, const std::function<void(const Packet&)>& take);

 private:
  std::string rest_;
  PacketReassembler reassembler_;
};
