// Files of the player and of the game. Writing replaces a file as a whole, or leaves the old one as it was.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// Returns the file's content, or nothing if the file is missing, unreadable or larger than `limit` bytes.
std::optional<std::string> readFile(const std::filesystem::path& path, std::size_t limit = 16 << 20);

// Replaces the file by a new one with this content, which only the owner may read. Waits until the content is
// on the disk. Returns false if writing fails; then the old file is kept.
bool writeFile(const std::filesystem::path& path, std::string_view content);

// Makes the folder if needed, and lets only its owner use it. Returns false if that fails.
bool makePrivateFolder(const std::filesystem::path& path);

// Returns a folder that the build has made, such as "tables". It is in the running program's folder or in one
// above it.
std::filesystem::path builtFolder(std::string_view name);
