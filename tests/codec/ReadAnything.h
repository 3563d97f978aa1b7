#pragma once

#include <string_view>

// Reads a stream of any record type, writes the record as a new stream and reads that, too. Aborts the
// program if the second reading fails or gives another record. Returns false if the first stream can't be
// read.
bool readAnything(std::string_view stream);
