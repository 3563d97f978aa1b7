// The form in which tables are sent and cached: the length of the text in bytes as a little-endian int32,
// then the text as a gzip stream.
#pragma once

#include <optional>
#include <string>
#include <string_view>

std::string packTable(std::string_view text);

// Returns nothing if the stream is damaged or contains more than 16 MiB.
std::optional<std::string> unpackTable(std::string_view packed);
