// Quotas limit how often the player can do something, for example enter a raid. Days and weeks follow the
// server's clock.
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
  void ResetRandomCard();               // deals three new cards for the small game with cards
};

// Returns the time that is saved as a quota's ChargingTime if it is refilled now. For hourly and daily
// quotas, it is the start of the current hour or day. For weekly and monthly ones, it is the start of the
// next week or month. Weeks start on Saturday, and days at `hour`.
DateTime GetChargingTime(ChargingIntervalType interval, double hour, DateTime now);
