// Records as text for people: what a packet or a saved file holds, and back again.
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

// Names the line that can't be read.
struct RecordTextError : std::runtime_error {
  using runtime_error::runtime_error;
};

// The type that the first line names; null for an unknown one.
const WireType* recordTextType(std::string_view text);

// Reads a text into the value, which is new. The first line names the type and is passed over; members that
// the text leaves out stay as they are in a new record. Masked secrets can't be read.
void readRecordText(std::string_view text, const WireType& type, void* value);
