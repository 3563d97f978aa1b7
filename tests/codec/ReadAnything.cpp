#include "ReadAnything.h"

#include <cstdlib>

#include "base/Clock.h"
#include "codec/Frame.h"
#include "codec/RecordText.h"
#include "codec/Stream.h"

bool readAnything(std::string_view stream) {
  const WireType* type = streamType(stream);
  if (!type || !type->construct) return false;
  auto value = type->make(), again = type->make();
  if (!readStream(stream, *type, value.get())) return false;
  if (!readStream(writeStream(*type, value.get()), *type, again.get())) std::abort();
  if (recordText(*type, value.get()) != recordText(*type, again.get())) std::abort();
  return true;
}

bool readFrames(std::string_view bytes) {
  SteppedClock clock;
  FrameReader all(clock), pieces(clock);
  std::string whole, pieced;
  auto into = [](std::string& text) {
    return [&text](const Packet& packet) {
      text += std::to_string(packet.protocol) + std::string(packet.payload);
    };
  };
  bool sound = all.read(bytes, into(whole));
  for (std::size_t i = 0; i < bytes.size(); i += 7)
    if (!pieces.read(bytes.substr(i, 7), into(pieced))) break;
  if (whole != pieced) std::abort();
  return sound;
}
