// Describes the records of all messages. This is the only file that includes them all, and it takes a while
// to compile.
#include "codec/Describe.h"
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

struct NoRecord;

extern template const WireType& describe::typeOf<Ref<PropertyStorage>>();  // in StateRecords.cpp

std::vector<const WireType*> describe::messageRecords() {
  std::vector<const WireType*> records;
  auto add = [&]<class Record>(Tag<Record>) {
    if constexpr (!std::is_same_v<Record, NoRecord>) records.push_back(&typeOf<Record>());
  };
#define MESSAGE(Id, Name, Record, ...) add(Tag<Record>());
#include "codec/Messages.inc"
#undef MESSAGE
  return records;
}
