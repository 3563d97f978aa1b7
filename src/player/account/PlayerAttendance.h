// The daily and the weekly gift book, and the guild's attendance.
#pragma once

#include "records/RewardData.h"

class PlayerAttendance {
 public:
  bool IsAttendanceAvailable() const;
  bool IsWeeklyAttendanceAvailable() const;
  RewardData GetAttendanceReward(int32 day) const;  // from the daily book, including the VIP bonus
  // Returns the reward of the weekly book for this day. If all weapons are at their maximum, it contains
  // diamonds instead of a weapon.
  RewardData GetWeeklyAttendanceReward(int32 day) const;
  void GiveAttendanceReward();
  void GiveWeeklyAttendanceReward();
  void GiveGuildAttendanceReward();
};
