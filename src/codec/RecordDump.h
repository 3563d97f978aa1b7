// Turns payloads and saved files into text for people, and back into the same bytes.
//
// The text has the values as in RecordText.h. Some bytes don't follow from the values: object numbers, spare
// room in lists, the compression. If our own writer would choose other bytes, all the original ones are added
// below the values, compressed. They are used again as long as nobody edits a value.
#pragma once

#include "codec/RecordText.h"

// Throws a RecordTextError if the bytes contain no known record. A text with masked secrets can't be turned
// back.
std::string dumpText(std::string_view bytes, Secrets secrets);

// Throws a RecordTextError if the text can't be read.
std::string dumpedBytes(std::string_view text);
