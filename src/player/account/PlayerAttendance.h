// The daily and the weekly gift book, and the guild's attendance.
#pragma once

#include "records/RewardData.h"

class PlayerAttendance {
 public:
  bool IsAttendanceAvailable() const;
  bool IsWeeklyAttendanceAvailable() const;
  RewardData GetAttendanceReward(int32 day) const;  // from the daily book, including the VIP bonus
  void GiveAttendanceReward();
  void GiveWeeklyAttendanceReward();
  void GiveGuildAttendanceReward();
};
