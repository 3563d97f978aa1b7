// Files of the player and of the game. A written file is either there as a whole or as it was before.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// Nothing when the file is missing, unreadable or larger than `limit` bytes.
std::optional<std::string> readFile(const std::filesystem::path& path, std::size_t limit = 16 << 20);

// Writes beside the file, then renames; only the owner may read it. False when the disk refuses.
bool writeFile(const std::filesystem::path& path, std::string_view content);

// Makes the folder, readable by its owner alone.
bool makePrivateFolder(const std::filesystem::path& path);

// What the build has made for the game, such as "tables": a folder beside the running program or above it.
std::filesystem::path builtFolder(std::string_view name);
