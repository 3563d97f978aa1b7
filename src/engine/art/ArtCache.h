// Saves finished pictures in a file, so that the next start needn't draw them again. A picture's key is
// computed from what it is made of. Any thread may use the cache.
#pragma once

#include <filesystem>
#include <map>
#include <mutex>
#include <optional>
#include <string>

#include "engine/art/ArtPages.h"

// A picture and the rectangle that it covers in its drawing, with y growing downwards.
struct Picture {
  Pixels pixels;
  Rect place;
};

// Compresses a picture to about a twentieth of its memory.
std::string pack(const Picture& picture);
std::optional<Picture> unpack(const std::string& packed);  // returns nothing if it is damaged

class ArtCache {
 public:
  // If `file` is empty, nothing is saved.
  explicit ArtCache(std::filesystem::path file) : file_(std::move(file)) {}

  static uint64 keyOf(std::string_view source);
  std::optional<std::string> find(uint64 key);  // compressed; nothing if it is missing or damaged
  void keep(uint64 key, std::string packed);
  // If any picture is new, writes the file again. Then frees the memory.
  void save();

 private:
  void read();

  std::filesystem::path file_;
  std::mutex mutex_;
  bool isRead_ = false, isNew_ = false;
  std::map<uint64, std::string> stored_, used_;  // by key: all pictures in the file, and those needed now
};
