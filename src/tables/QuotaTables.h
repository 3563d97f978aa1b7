// Limits on how often things may be done. Each limited action is counted by a quota.
#pragma once

#include "tables/Table.h"

TABLE_ROW(ContentQuotaData, (ContentQuotaType, Type),
          // Distinguishes quotas of the same type: a raid, a dungeon, a row of a shop.
          (int16, SubType), (::ChargingIntervalType, ChargingIntervalType, "interval_type"),
          // The hour of the day at which a daily quota is refilled. 4.5 means 04:30, but the refill comes at
          // 05:00.
          (float, ChargingHour, "hour"),
          // The value after each refill. If it is 0 or less, the content is closed.
          (float, ChargingValue));

class QuotaTables {
 public:
  void read(TableReader& read);

  // Returns the quota. If there is none, returns an empty row, which means that the content is closed.
  const ContentQuotaData& GetContentQuotaData(ContentQuotaType type, int32 subType) const {
    return quotas_.get(type, static_cast<int16>(subType));
  }
  TableRows<ContentQuotaData> GetContentQuotaDatas(ContentQuotaType type) const { return quotas_.rows(type); }

 private:
  Table<ContentQuotaData, &ContentQuotaData::Type, &ContentQuotaData::SubType> quotas_;
};
