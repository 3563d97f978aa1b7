#pragma once

#include <string_view>

// Reads a stream of any record type, stores the record and reads it again: both must be equal. Returns false
// if the stream can't be read.
bool readAnything(std::string_view stream);
