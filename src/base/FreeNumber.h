// For what makes way and must not be lost.
#pragma once

#include <filesystem>
#include <string>

// The path with the first number behind it that nothing else has: save.earlier1.
inline std::filesystem::path withFreeNumber(const std::filesystem::path& path) {
  for (int number = 1;; ++number) {
    const std::filesystem::path numbered = path.string() + std::to_string(number);
    std::error_code unknown;
    if (!exists(symlink_status(numbered, unknown))) return numbered;
  }
}
