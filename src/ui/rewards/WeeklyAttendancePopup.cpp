// The gifts of a week, with a weapon on the last day.
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/rewards/AttendanceCalendar.h"

namespace {

class WeeklyAttendancePopup : public AttendanceCalendar {
  PARTS((Node, lastWeapon), (Node, lastDiamonds), (Label, lastCount, "Window/lastObj/lastDiamonds/Text"))

  void redraw() override {
    AttendanceCalendar::redraw();
    const Book now = book();
    if (now.days.empty()) return;
    const RewardData& last = now.days.back();
    const bool diamonds = last.ItemType == ItemType::DIAMOND;
    lastWeapon->setActive(!diamonds);
    lastDiamonds->setActive(diamonds);
    lastCount->setText(formatText("{0:N0}", last.Value));
  }

  // Always enables the button for the next gift, because the window has no other button that closes it.
  Book book() const override {
    std::vector<RewardData> days;
    for (int32 day = 1; day <= tables().GetWeeklyAttendanceDataSize(); ++day)
      days.push_back(player().GetWeeklyAttendanceReward(day));
    return {days, account().WeeklyAttendanceDay, true};
  }
  void claim() override { player().GiveWeeklyAttendanceReward(); }
};

COMPONENT(WeeklyAttendancePopup)

}  // namespace
