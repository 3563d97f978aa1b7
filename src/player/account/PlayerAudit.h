// Audit lines that sum up several events of a kind.
#pragma once

#include <map>

#include "base/DateTime.h"
#include "records/GameEnums.h"

// CD are diamonds spent, CG groceries spent, AD diamonds gained.
ENUM(ClientLoggingSubType, int32, NONE, CD_DAF, CD_DTT, CD_DAS, CD_DBG, CD_DRC, CD_DEB, CG_DAS, CG_DTT,
     AD_HR = 12)

struct ClientLoggingInfo {
  int32 ShopId = 0;
  int64 Cost = 0;     // the sum
  int64 Before = 0;   // the balance before the first event
  int64 Current = 0;  // and after the last one
  int64 Count = 0;
  DateTime Updated;
};

class PlayerAudit {
 public:
  std::map<ClientLoggingType, std::map<ClientLoggingSubType, ClientLoggingInfo>> clientLogging;

  ClientLoggingInfo* GetClientLoggingInfo(ClientLoggingType type, ClientLoggingSubType subType);
  void resetClientLoggingData(ClientLoggingInfo& info);
  // Repeated draws: spends less than two seconds apart become one line. `dataId` is the grocery's.
  // The last two values go with the line as they are.
  void PushClientLoggingData(ClientLoggingType type, ClientLoggingSubType subType, int32 shopId, int64 before,
                             int64 current, int64 cost, int64 dataId = 0, int64 value4 = 0, int64 value5 = 0);
};
