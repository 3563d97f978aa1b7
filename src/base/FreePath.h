// Finds a name for a file that has to be moved away and kept.
#pragma once

#include <filesystem>
#include <string>

// Returns the path with a number after it, such as save.earlier1: the first number for which no file exists.
inline std::filesystem::path freePath(const std::filesystem::path& path) {
  for (int number = 1;; ++number) {
    const std::filesystem::path numbered = path.string() + std::to_string(number);
    std::error_code unknown;
    if (!exists(symlink_status(numbered, unknown))) return numbered;
  }
}
