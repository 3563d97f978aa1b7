// How often things may be done. Days and weeks follow the server's clock.
#pragma once

#include "base/DateTime.h"
#include "records/GameEnums.h"

class PlayerQuotas {
 public:
  int32 GetQuotaLeft(ContentQuotaType type, int32 subType) const;  // 0 if there is no such quota
  // Whether the tables offer this content at all.
  bool IsContentQuotaOpen(ContentQuotaType type, int32 subType) const;

  void initContentQuota();              // creates missing quotas
  void checkContentQuotaExpiredTime();  // refills quotas whose time has come
  void ResetRandomCard();               // deals three cards
};

// Returns when such a quota was last due for a refill. For weeks, which start on Saturday, and for months, it
// is the start of the next one. `hour` is only used for daily quotas.
DateTime GetChargingTime(ChargingIntervalType interval, double hour, DateTime now);
