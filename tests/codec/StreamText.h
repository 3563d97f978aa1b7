// Returns a stream as text, record by record, to compare what two writers made of the same values. Objects
// are numbered in the order of the text. Change counters and the spare room of lists are left out.
#pragma once

#include <string>
#include <string_view>

std::string streamText(std::string_view bytes);
