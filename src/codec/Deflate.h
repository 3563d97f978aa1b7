// Compresses and decompresses whole texts as raw DEFLATE.
#pragma once

#include <optional>
#include <string>
#include <string_view>

// The largest result of inflate(): a few bytes could otherwise become gigabytes.
inline constexpr std::size_t mostInflated = 16 << 20;

std::string deflate(std::string_view bytes);

// The result is valid until the same thread calls inflate() again. Returns nothing if the bytes are broken or
// their content is too large.
std::optional<std::string_view> inflate(std::string_view bytes);
