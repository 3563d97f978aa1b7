// The form in which tables travel and wait in the cache: the length of the text as int32, little-endian, then
// the text as a gzip stream.
#pragma once

#include <optional>
#include <string>
#include <string_view>

std::string packTable(std::string_view text);

// Nothing when the stream is damaged or holds more than 16 MiB.
std::optional<std::string> unpackTable(std::string_view packed);
