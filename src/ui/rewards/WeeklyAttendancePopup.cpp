// The week of gifts, with a weapon at its end.
#include "engine/Templates.h"
#include "player/Rules.h"
#include "ui/rewards/AttendanceCalendar.h"

namespace {

class WeeklyAttendancePopup : public AttendanceCalendar {
  PARTS((Node, lastWeapon), (Node, lastDiamonds), (Label, lastCount, "Window/lastObj/lastDiamonds/Text"))

  void created() override {
    AttendanceCalendar::created();
    const bool weapon = player().IsAvailableEquipemntDraw(DrawType::DRAW_WEAPON);
    lastWeapon->setActive(weapon);
    lastDiamonds->setActive(!weapon);
    lastCount->setText(formatText("{0:N0}", tables().ruleInt("WEEKEND_DIA_COUNT")));
  }

  // Its button is its only way out, and is never off.
  Book book() const override {
    std::vector<RewardData> days;
    for (int32 day = 1; day <= tables().GetWeeklyAttendanceDataSize(); ++day)
      days.push_back(tables().GetWeeklyAttendanceData(day)->Reward);
    return {days, account().WeeklyAttendanceDay, true};
  }
  void claim() override { player().GiveWeeklyAttendanceReward(); }
};

COMPONENT(WeeklyAttendancePopup)

}  // namespace
