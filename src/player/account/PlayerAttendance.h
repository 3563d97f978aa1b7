// The daily and the weekly book, and the guild's roll call.
#pragma once

class PlayerAttendance {
 public:
  bool IsAttendanceAvailable() const;
  bool IsWeeklyAttendanceAvailable() const;
  void GiveAttendanceReward();
  void GiveWeeklyAttendanceReward();
  void GiveGuildAttendanceReward();
};
