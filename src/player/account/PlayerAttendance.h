// The daily and the weekly book, and the guild's roll call.
#pragma once

#include "records/RewardData.h"

class PlayerAttendance {
 public:
  bool IsAttendanceAvailable() const;
  bool IsWeeklyAttendanceAvailable() const;
  RewardData GetAttendanceReward(int32 day) const;  // of the daily book, with what VIP adds
  void GiveAttendanceReward();
  void GiveWeeklyAttendanceReward();
  void GiveGuildAttendanceReward();
};
