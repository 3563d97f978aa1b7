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

// Returns the time that a quota gets as its ChargingTime when it is refilled now. For an hour or a day, it is
// the last refill time. For a week, which starts on Saturday, and a month, it is the start of the next one.
// `hour` is only used for daily quotas.
DateTime GetChargingTime(ChargingIntervalType interval, double hour, DateTime now);
