#pragma once

#include <string_view>

// Reads a stream of whatever type it names. What could be read has to come out the same after it was written
// and read again. False when it can't be read.
bool readAnything(std::string_view stream);

// Reads what comes over a connection, at once and in pieces: both have to give the same messages. False when
// it makes no frames.
bool readFrames(std::string_view bytes);
