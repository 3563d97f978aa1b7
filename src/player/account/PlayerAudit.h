// Reports payments and gains to the server as audit lines. One line sums up several events of the same kind.
#pragma once

#include <map>

#include "base/DateTime.h"
#include "records/GameEnums.h"

// CD: spent diamonds, CG: spent materials, AD: gained diamonds.
ENUM(ClientLoggingSubType, int32, NONE, CD_DAF, CD_DTT, CD_DAS, CD_DBG, CD_DRC, CD_DEB, CG_DAS, CG_DTT,
     AD_HR = 12)

struct ClientLoggingInfo {
  int32 ShopId = 0;
  int64 Cost = 0;     // the sum of all payments or gains
  int64 Before = 0;   // the balance before the first event
  int64 Current = 0;  // the balance after the last event
  int64 Count = 0;
  DateTime Updated;
};

class PlayerAudit {
 public:
  std::map<ClientLoggingType, std::map<ClientLoggingSubType, ClientLoggingInfo>> clientLogging;

  ClientLoggingInfo* GetClientLoggingInfo(ClientLoggingType type, ClientLoggingSubType subType);
  void resetClientLoggingData(ClientLoggingInfo& info);
  // Adds a payment to an audit line. A line collects up to ten payments in the same shop, each less than two
  // seconds after the one before. It is sent when it is full, or when the next payment doesn't fit into it.
  // `dataId` is the material's id. value4 and value5 are added to the line as they are.
  void PushClientLoggingData(ClientLoggingType type, ClientLoggingSubType subType, int32 shopId, int64 before,
                             int64 current, int64 cost, int64 dataId = 0, int64 value4 = 0, int64 value5 = 0);
};
