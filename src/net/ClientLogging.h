// Sends the server a short line about a payment, a reward or the use of a thing, after it has happened.
//
//   ClientLogging::Send(formatText("CD, NMC, val:{0}, cur:{1}", -cost, diamonds),
//                       ClientLoggingType::CD_Consume_Dia_Check, -cost, diamonds + cost, diamonds);
#pragma once

#include "base/Text.h"
#include "records/GameEnums.h"

namespace ClientLogging {
// The meaning of the numbers depends on the type. Without a connection, the line is lost.
void Send(const Text& content, ClientLoggingType logType = ClientLoggingType::NONE, int64 logValue1 = 0,
          int64 logValue2 = 0, int64 logValue3 = 0, int64 logValue4 = 0, int64 logValue5 = 0);
}  // namespace ClientLogging
