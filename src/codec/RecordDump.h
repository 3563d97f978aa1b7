// Payloads and saved files as text for people, and back to the same bytes.
//
// The values stand as RecordText.h has them. They don't settle what every writer chooses for itself: numbers
// of objects, spare room in lists, how it compresses. Where another writer chose otherwise than ours, its
// bytes follow the values, and count for as long as nobody changes one of these.
#pragma once

#include "codec/RecordText.h"

// Throws a RecordTextError when the bytes hold no known record. A text in which a secret was masked has
// values only, and can't be turned back.
std::string dumpText(std::string_view bytes, Secrets secrets);

// Throws a RecordTextError when the text can't be read.
std::string dumpedBytes(std::string_view text);
