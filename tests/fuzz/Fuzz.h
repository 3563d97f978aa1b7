// What a fuzz target brings. It ends the program when an input does harm, mostly by a sanitizer.
#pragma once

#include <string>
#include <vector>

// Sound inputs, from which the others are made.
std::vector<std::string> fuzzSeeds();

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size);
