// Raw DEFLATE, whole texts at a time.
#pragma once

#include <optional>
#include <string>
#include <string_view>

// Nothing inflates to more than this: a few bytes can hold gigabytes.
inline constexpr std::size_t mostInflated = 16 << 20;

std::string deflate(std::string_view bytes);

// What is inflated stays valid until the same thread inflates again. Nothing when the bytes are broken or
// hold too much.
std::optional<std::string_view> inflate(std::string_view bytes);
