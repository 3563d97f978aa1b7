// A stream as text, record by record, for comparing what two writers made of the same values. Numbers of
// objects are given anew in the order of the text; change counters and the spare room of lists are left out.
#pragma once

#include <string>
#include <string_view>

std::string streamText(std::string_view bytes);
