// Records as text for people: the content of a packet or of a saved file. The text can also be read back.
//
//   VersionReqPacket
//     PacketVer: string = "0.55"
//     CommonDataCount: int32 = 127
//     UserId: string = ***
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "codec/WireType.h"

enum class Secrets { Masked, Shown };

std::string recordText(const WireType& type, const void* value, Secrets secrets = Secrets::Masked);

// Thrown if a text can't be read. If a certain line is wrong, the error's message names it.
struct RecordTextError : std::runtime_error {
  using runtime_error::runtime_error;
};

// Returns the type that the first line names, or null if it is unknown. Skips lines that begin with #.
const WireType* recordTextType(std::string_view text);

// Reads a text into a new value. The first line, which names the type, is skipped. Members that aren't in the
// text keep their default values. Masked secrets can't be read.
void readRecordText(std::string_view text, const WireType& type, void* value);
