// Tests the reader of a connection's bytes. Read at once or in pieces, they must give the same messages.
#include <cstdlib>

#include "Fuzz.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "codec/Frame.h"

std::vector<std::string> fuzzSeeds() {
  std::string frames;
  std::vector<std::string> seeds;
  for (std::size_t size : {3u, 0u, 50u, 9000u, 5000u}) {
    appendFrames(frames, {60, 0, std::string(size, 'x')});
    seeds.push_back(frames);
  }
  return seeds;
}

static std::string messagesOf(std::string_view bytes, std::size_t piece) {
  SteppedClock clock;
  FrameReader reader(clock);
  std::string messages;
  auto take = [&](const Packet& packet) {
    messages += std::to_string(packet.protocol) + std::string(packet.payload);
  };
  for (std::size_t at = 0; at < bytes.size() && reader.read(bytes.substr(at, piece), take);) at += piece;
  return messages;
}

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size) {
  static LogCapture quiet([](LogLevel, std::string_view) {});
  std::string_view bytes(reinterpret_cast<const char*>(data), size);
  if (messagesOf(bytes, size) != messagesOf(bytes, 7)) std::abort();
  return 0;
}
