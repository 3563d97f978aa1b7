// The functions of a fuzz target. If an input does harm, the target ends the program, usually through a
// sanitizer.
#pragma once

#include <string>
#include <vector>

// Returns valid inputs, from which the others are made.
std::vector<std::string> fuzzSeeds();

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size);
