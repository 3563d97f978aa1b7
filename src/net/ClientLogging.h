// Tells the server in short lines what was paid, granted and used, after it has happened.
//
//   ClientLogging::Send(formatText("CD, NMC, val:{0}, cur:{1}", -cost, diamonds),
//                       ClientLoggingType::CD_Consume_Dia_Check, -cost, diamonds + cost, diamonds);
#pragma once

#include "base/Text.h"
#include "records/GameEnums.h"

namespace ClientLogging {
// What the numbers mean depends on the type. Without a connection nobody hears of it.
void Send(const Text& content, ClientLoggingType logType = ClientLoggingType::NONE, int64 logValue1 = 0,
          int64 logValue2 = 0, int64 logValue3 = 0, int64 logValue4 = 0, int64 logValue5 = 0);
}  // namespace ClientLogging
