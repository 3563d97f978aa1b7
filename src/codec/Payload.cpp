#include "codec/Payload.h"

#include <cstring>

#include "codec/Deflate.h"

namespace {
constexpr int32 mostCompressed = 4 << 20;
}

std::string packStream(std::string_view stream) {
  std::string compressed = deflate(stream);
  auto length = static_cast<int32>(compressed.size());
  return std::string(reinterpret_cast<const char*>(&length), sizeof length) + compressed;
}

std::optional<std::string_view> unpackStream(std::string_view& bytes) {
  int32 length = 0;
  if (bytes.size() < sizeof length) return std::nullopt;
  std::memcpy(&length, bytes.data(), sizeof length);
  bytes.remove_prefix(sizeof length);
  if (length < 0 || length > mostCompressed) return std::nullopt;
  auto compressed = bytes.substr(0, static_cast<std::size_t>(length));
  if (compressed.size() < static_cast<std::size_t>(length)) return std::nullopt;
  bytes.remove_prefix(compressed.size());
  return inflate(compressed);
}
