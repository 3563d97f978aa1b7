// How often things may be done, by the calendar of the server.
#pragma once

#include "base/DateTime.h"
#include "records/GameEnums.h"

class PlayerQuotas {
 public:
  int32 GetQuotaLeft(ContentQuotaType type, int32 subType) const;  // 0 when there is no such quota
  // Whether the game's tables offer the content at all.
  bool IsContentQuotaOpen(ContentQuotaType type, int32 subType) const;

  void initContentQuota();              // makes what is missing
  void checkContentQuotaExpiredTime();  // counts anew what is due
  void ResetRandomCard();               // deals three cards
};

// When such a quota was due to be counted anew, as of now. For weeks, which begin on Saturday, and months it
// is the beginning of the next one. `hour` is that of daily quotas.
DateTime GetChargingTime(ChargingIntervalType interval, double hour, DateTime now);
