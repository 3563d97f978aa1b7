// The one place that walks all records; it takes a while to compile.
#include "codec/Describe.h"
#include "records/StateTable.h"
#include "records/messages/Account.h"
#include "records/messages/Chat.h"
#include "records/messages/Connection.h"
#include "records/messages/Duel.h"
#include "records/messages/Guild.h"
#include "records/messages/GuildActions.h"
#include "records/messages/LoginData.h"
#include "records/messages/Lottery.h"
#include "records/messages/RaidAndTower.h"
#include "records/messages/WorldBoss.h"

RECORD(NoRecord);

std::vector<const WireType*> describe::messageRecords() {
  return {
#define MESSAGE(Id, Name, Record, ...) &typeOf<Record>(),
#include "codec/Messages.inc"
#undef MESSAGE
  };
}
