#include "tables/TablePacking.h"

#include <libdeflate.h>

#include <algorithm>
#include <memory>

#include "base/Log.h"
#include "base/Types.h"

namespace {
constexpr std::size_t lengthSize = 4, limit = 16 << 20;
}

std::string packTable(std::string_view text) {
  std::unique_ptr<libdeflate_compressor, decltype(&libdeflate_free_compressor)> compressor(
      libdeflate_alloc_compressor(6), libdeflate_free_compressor);
  std::string packed(lengthSize + libdeflate_gzip_compress_bound(compressor.get(), text.size()), '\0');
  for (std::size_t i = 0; i < lengthSize; ++i) packed[i] = static_cast<char>(text.size() >> 8 * i);
  std::size_t size = libdeflate_gzip_compress(compressor.get(), text.data(), text.size(),
                                              packed.data() + lengthSize, packed.size() - lengthSize);
  packed.resize(lengthSize + size);
  return packed;
}

std::optional<std::string> unpackTable(std::string_view packed) {
  if (packed.size() < lengthSize) return std::nullopt;
  std::size_t length = 0;
  for (std::size_t i = lengthSize; i-- > 0;) length = length << 8 | static_cast<unsigned char>(packed[i]);
  packed.remove_prefix(lengthSize);

  std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> decompressor(
      libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
  // Reads the stream even if the length before it is wrong.
  for (std::size_t size : {std::min(length, limit), limit}) {
    std::string text(size, '\0');
    std::size_t inflated = 0;
    auto result = libdeflate_gzip_decompress(decompressor.get(), packed.data(), packed.size(), text.data(),
                                             size, &inflated);
    if (result == LIBDEFLATE_INSUFFICIENT_SPACE) continue;
    if (result != LIBDEFLATE_SUCCESS) return std::nullopt;
    if (inflated != length) logWarning("decompress fail, dataLength:{}, readBytes:{}", length, inflated);
    text.resize(inflated);
    return text;
  }
  return std::nullopt;
}
