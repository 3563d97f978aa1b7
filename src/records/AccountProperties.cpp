/*
 * Formats selected fields of the account row; Gold is a double and gets up to 15 significant
 * digits, so large amounts stay readable.
 */
#include "records/AccountProperties.h"

#include <fmt/format.h>

std::string textOf(const UserProperty& user) {
  return fmt::format(
      "ServerLevel:{}, ServerNo:{}, MaxStageNo:{}, Gold:{:.15g}, Dia:{}, PlayTime:{}, AttendanceDay:{}, "
      "WeeklyAttendanceDay:{}, LastUpdated:{}, BlockReason:{}",
      user.ServerLevel, user.ServerNo, user.MaxStageNo, user.Gold, user.Diamond, user.PlayTime,
      user.AttendanceDay, user.WeeklyAttendanceDay, user.LastUpdated.text(), user.BlockReason);
}
