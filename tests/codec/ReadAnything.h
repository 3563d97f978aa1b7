#pragma once

#include <string_view>

// Reads a stream of whatever type it names. What could be read has to come out the same after it was stored
// and read again. False when it can't be read.
bool readAnything(std::string_view stream);
