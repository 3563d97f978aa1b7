/*
 * Turns pictures into compressed strings and back, and keeps such strings in one file per cache.
 * The first find() reads the whole file into `stored_`; what is found there is copied to `used_`,
 * where keep() also puts new pictures. save() writes `used_` first and then as much of the rest as
 * its limit allows, and empties both maps, so that a later find() reads the file again. One mutex
 * guards the maps and the file.
 */
#include "engine/art/ArtCache.h"

#include <libdeflate.h>

#include <cstring>
#include <memory>

#include "base/Files.h"
#include "base/Log.h"

namespace {
// A file that doesn't start with this text is ignored. Change it together with Header or the
// layout of the file, or old files would be misread.
constexpr std::string_view signature = "Vorn pictures 1\n";
constexpr std::size_t largestFile = 512u << 20;
constexpr int largestSide = 16384;

struct Header {
  int32 width, height;
  Rect place;
};
}  // namespace

std::string pack(const Picture& picture) {
  // Each thread has its own compressor, because libdeflate doesn't allow two threads to use one at
  // the same time. Level 1 is the fastest that compresses.
  static thread_local std::unique_ptr<libdeflate_compressor, decltype(&libdeflate_free_compressor)>
      compressor(libdeflate_alloc_compressor(1), libdeflate_free_compressor);
  Header header{picture.pixels.width, picture.pixels.height, picture.place};
  std::size_t size = picture.pixels.argb.size() * 4;
  // Room for the worst case is reserved first, and the string is cut to the real length after
  // compressing.
  std::string packed(sizeof header + libdeflate_deflate_compress_bound(compressor.get(), size), 0);
  std::memcpy(packed.data(), &header, sizeof header);
  packed.resize(sizeof header + libdeflate_deflate_compress(compressor.get(), picture.pixels.argb.data(),
                                                            size, packed.data() + sizeof header,
                                                            packed.size() - sizeof header));
  packed.shrink_to_fit();
  return packed;
}

std::optional<Picture> unpack(const std::string& packed) {
  static thread_local std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)>
      decompressor(libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
  Header header;
  if (packed.size() < sizeof header) return std::nullopt;
  std::memcpy(&header, packed.data(), sizeof header);
  if (header.width < 0 || header.height < 0 || header.width > largestSide || header.height > largestSide)
    return std::nullopt;
  auto count = static_cast<std::size_t>(header.width) * static_cast<std::size_t>(header.height);
  // Deflate can shrink data to about 1/1032, and 300 pixels of 4 bytes per packed byte would be
  // 1/1200. The test keeps a damaged header from reserving huge memory: 100 bytes may claim 30,000
  // pixels at most.
  if (count > packed.size() * 300) return std::nullopt;  // no picture can be compressed that much
  Picture picture{{header.width, header.height, {}}, header.place};
  picture.pixels.argb.resize(count);
  // The last parameter is null: then it is an error if the picture has any other number of bytes.
  auto result = libdeflate_deflate_decompress(decompressor.get(), packed.data() + sizeof header,
                                              packed.size() - sizeof header, picture.pixels.argb.data(),
                                              picture.pixels.argb.size() * 4, nullptr);
  return result == LIBDEFLATE_SUCCESS ? std::optional(std::move(picture)) : std::nullopt;
}

uint64 ArtCache::keyOf(std::string_view source) {
  uint64 key = 0xcbf29ce484222325;
  // This is the FNV-1a hash. Without the cast, characters above 127 would be negative where char
  // is signed, and the key would differ between platforms.
  for (char sign : source) key = (key ^ static_cast<unsigned char>(sign)) * 0x100000001b3;
  return key;
}

// The file has a signature, then the key, length and bytes of each picture. A damaged end is ignored.
void ArtCache::read() {
  // Set before reading, so that a missing or foreign file isn't tried again at each find().
  isRead_ = true;
  auto content = readFile(file_, largestFile);
  if (!content || !content->starts_with(signature)) return;
  std::string_view rest = std::string_view(*content).substr(signature.size());
  uint64 head[2];
  while (rest.size() >= sizeof head) {
    std::memcpy(head, rest.data(), sizeof head);
    rest.remove_prefix(sizeof head);
    // A length beyond the end means that the file was cut off. The pictures read before it stay
    // usable.
    if (head[1] > rest.size()) return;
    stored_.emplace(head[0], rest.substr(0, head[1]));
    rest.remove_prefix(head[1]);
  }
}

std::optional<std::string> ArtCache::find(uint64 key) {
  if (file_.empty()) return std::nullopt;
  std::string packed;
  {
    std::lock_guard lock(mutex_);
    if (!isRead_) read();
    auto found = stored_.find(key);
    if (found == stored_.end()) return std::nullopt;
    packed = found->second;
    used_.insert(*found);
  }
  // Unpacking only tests the data, and happens outside the lock because it is slow. A damaged
  // picture counts as missing; the caller draws it again, and keep() replaces the bad copy in
  // `used_`.
  return unpack(packed) ? std::optional(std::move(packed)) : std::nullopt;
}

// This doesn't read the file. save() writes only what is in the two maps, so a find() must come
// first, or the file's older pictures are lost.
void ArtCache::keep(uint64 key, std::string packed) {
  if (file_.empty()) return;
  std::lock_guard lock(mutex_);
  used_.insert_or_assign(key, std::move(packed));
  isNew_ = true;
}

void ArtCache::save() {
  if (file_.empty()) return;
  std::lock_guard lock(mutex_);
  if (isNew_) {
    std::string content(signature);
    auto add = [&](uint64 key, const std::string& packed) {
      uint64 head[] = {key, packed.size()};
      content.append(reinterpret_cast<const char*>(head), sizeof head);
      content += packed;
    };
    for (const auto& [key, packed] : used_) add(key, packed);
    // The other pictures may be for another size of the window. They are kept as long as the file doesn't
    // become more than four times as large.
    std::size_t most = 4 * content.size();
    // If the needed pictures take 1000 bytes, others are added while the content stays below 4000.
    // One that is too large is skipped, and smaller ones after it may still fit.
    for (const auto& [key, packed] : stored_)
      if (!used_.contains(key) && content.size() + packed.size() < most) add(key, packed);
    if (!writeFile(file_, content)) logWarning("{}: the picture cache can't be saved", file_.string());
  }
  isNew_ = isRead_ = false;
  stored_.clear();
  used_.clear();
}
