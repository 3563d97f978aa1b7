// Compresses and decompresses whole texts as raw DEFLATE.
#pragma once

#include <optional>
#include <string>
#include <string_view>

// If the decompressed bytes are more than this, inflate() returns nothing. Otherwise an attacker could fill
// the memory with a few bytes.
inline constexpr std::size_t mostInflated = 16 << 20;

std::string deflate(std::string_view bytes);

// Returns the decompressed bytes, or nothing if the input is broken or its content is too large. The result
// is valid until the same thread calls inflate() again.
std::optional<std::string_view> inflate(std::string_view bytes);
