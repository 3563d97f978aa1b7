#include "codec/Deflate.h"

#include <libdeflate.h>

#include <memory>
#include <new>

std::string deflate(std::string_view bytes) {
  static thread_local const std::unique_ptr<libdeflate_compressor, decltype(&libdeflate_free_compressor)>
      compressor(libdeflate_alloc_compressor(6), libdeflate_free_compressor);
  if (!compressor) throw std::bad_alloc();
  std::string out(libdeflate_deflate_compress_bound(compressor.get(), bytes.size()), '\0');
  out.resize(
      libdeflate_deflate_compress(compressor.get(), bytes.data(), bytes.size(), out.data(), out.size()));
  return out;
}

std::optional<std::string_view> inflate(std::string_view bytes) {
  static thread_local const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)>
      decompressor(libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
  static thread_local const std::unique_ptr<char[]> room(new char[mostInflated]);
  if (!decompressor) throw std::bad_alloc();
  std::size_t size = 0;
  auto result = libdeflate_deflate_decompress(decompressor.get(), bytes.data(), bytes.size(), room.get(),
                                              mostInflated, &size);
  if (result != LIBDEFLATE_SUCCESS) return std::nullopt;
  return std::string_view(room.get(), size);
}
