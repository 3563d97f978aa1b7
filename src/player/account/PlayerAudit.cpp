#include "player/account/PlayerAudit.h"

#include "net/ClientLogging.h"
#include "player/PlayerAccess.h"

ClientLoggingInfo* PlayerAudit::GetClientLoggingInfo(ClientLoggingType type, ClientLoggingSubType subType) {
  auto batches = clientLogging.find(type);
  if (batches == clientLogging.end()) return nullptr;
  auto batch = batches->second.find(subType);
  return batch == batches->second.end() ? nullptr : &batch->second;
}

void PlayerAudit::resetClientLoggingData(ClientLoggingInfo& info) {
  info = {};
  info.Updated = serverTime();
}

void PlayerAudit::PushClientLoggingData(ClientLoggingType type, ClientLoggingSubType subType, int32 shopId,
                                        int64 before, int64 current, int64 cost, int64 dataId, int64 value4,
                                        int64 value5) {
  constexpr double pause = 2;
  constexpr int64 longestBatch = 10;
  ClientLoggingInfo& batch = clientLogging[type][subType];
  auto report = [&] {
    std::string kind = nameOf(subType);  // "CD_DTT" becomes "CD, DTT"
    kind.replace(2, 1, ", ");
    ClientLogging::Send(formatText("{0}, val:{1}, cur:{2}, shopId:{3}, count:{4}, dataId:{5}", kind,
                                   -batch.Cost, batch.Current, batch.ShopId, batch.Count, dataId),
                        type, -batch.Cost, batch.Before, batch.Current, value4, value5);
    resetClientLoggingData(batch);
  };
  DateTime now = serverTime();
  if (batch.Count > 0 && (batch.ShopId != shopId || now.secondsSince(batch.Updated) >= pause)) report();
  if (batch.Count == 0) batch.Before = before;
  batch.ShopId = shopId;
  batch.Cost += cost;
  batch.Current = current;
  batch.Updated = now;
  if (++batch.Count >= longestBatch) report();
}
