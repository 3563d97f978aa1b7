// The daily book of gifts.
#include "engine/Templates.h"
#include "player/Rules.h"
#include "ui/rewards/AttendanceCalendar.h"

namespace {

class AttendancePopup : public AttendanceCalendar {
  Book book() const override {
    return {rewardsOf(tables().GetAttendanceDataSize(), &AchievementTables::GetAttendanceData),
            account().AttendanceDay, player().IsAttendanceAvailable()};
  }
  void claim() override { player().GiveAttendanceReward(); }
};

COMPONENT(AttendancePopup)

}  // namespace
