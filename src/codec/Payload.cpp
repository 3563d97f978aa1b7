#include "codec/Payload.h"

#include <cstring>

#include "codec/Deflate.h"
#include "codec/Stream.h"

namespace {
constexpr int32 longest = 4 << 20;
}

std::string writePayload(const WireType& type, const void* record) {
  std::string compressed = deflate(writeStream(type, record));
  auto length = static_cast<int32>(compressed.size());
  return std::string(reinterpret_cast<const char*>(&length), sizeof length) + compressed;
}

bool readPayload(std::string_view& bytes, const WireType& type, void* record) {
  int32 length = 0;
  if (bytes.size() < sizeof length) return false;
  std::memcpy(&length, bytes.data(), sizeof length);
  bytes.remove_prefix(sizeof length);
  if (length < 0 || length > longest || static_cast<std::size_t>(length) > bytes.size()) return false;
  auto compressed = bytes.substr(0, static_cast<std::size_t>(length));
  bytes.remove_prefix(compressed.size());
  auto stream = inflate(compressed);
  return stream && readStream(*stream, type, record);
}
