#include "net/ClientLogging.h"

#include "net/Messages.h"
#include "records/messages/Connection.h"

void ClientLogging::Send(const Text& content, ClientLoggingType logType, int64 logValue1, int64 logValue2,
                         int64 logValue3, int64 logValue4, int64 logValue5) {
  send(ClientLogReqPacket{content, static_cast<int32>(logType), logValue1, logValue2, logValue3, logValue4,
                          logValue5});
}
