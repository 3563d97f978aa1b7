// Finished pictures in a file, by what they were made from, so that the next start needn't draw them. Any
// thread may ask.
#pragma once

#include <filesystem>
#include <map>
#include <mutex>
#include <optional>
#include <string>

#include "engine/art/ArtPages.h"

// A picture with the place that it covers in its drawing, y down.
struct Picture {
  Pixels pixels;
  Rect place;
};

// Packed, a picture takes some twentieth of its memory.
std::string pack(const Picture& picture);
std::optional<Picture> unpack(const std::string& packed);  // nothing when it is damaged

class ArtCache {
 public:
  // An empty path keeps nothing.
  explicit ArtCache(std::filesystem::path file) : file_(std::move(file)) {}

  static uint64 keyOf(std::string_view source);
  std::optional<std::string> find(uint64 key);  // packed, and whole
  void keep(uint64 key, std::string packed);
  // Writes what was found or kept, if anything was new, and frees the memory.
  void save();

 private:
  void read();

  std::filesystem::path file_;
  std::mutex mutex_;
  bool isRead_ = false, isNew_ = false;
  std::map<uint64, std::string> stored_, used_;  // packed
};
