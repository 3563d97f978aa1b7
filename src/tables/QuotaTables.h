// How often things may be done: each limited action is counted by a quota.
#pragma once

#include "tables/Table.h"

TABLE_ROW(ContentQuotaData, (ContentQuotaType, Type),
          // Tells the quotas of one kind apart: a raid, a dungeon, a row of a shop ...
          (int16, SubType), (::ChargingIntervalType, ChargingIntervalType, "interval_type"),
          // Of the day, for daily quotas; 4.5 is 04:30.
          (float, ChargingHour, "hour"),
          // What there is after each charge; at 0 or less the content is closed.
          (float, ChargingValue));

class QuotaTables {
 public:
  void read(TableReader& read);

  // An empty row, which is a closed content, when there is none.
  const ContentQuotaData& GetContentQuotaData(ContentQuotaType type, int32 subType) const {
    return quotas_.get(type, static_cast<int16>(subType));
  }
  TableRows<ContentQuotaData> GetContentQuotaDatas(ContentQuotaType type) const { return quotas_.rows(type); }

 private:
  Table<ContentQuotaData, &ContentQuotaData::Type, &ContentQuotaData::SubType> quotas_;
};
