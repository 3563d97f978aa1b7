#include "ui/rewards/AttendancePopup.h"

#include "app/Amounts.h"
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/Rules.h"
#include "ui/shared/RewardFlight.h"

namespace {

std::vector<RewardData> rewardsOf(int32 days,
                                  const AttendanceData* (AchievementTables::*pageOf)(int32) const) {
  std::vector<RewardData> rewards;
  for (int32 day = 1; day <= days; ++day) {
    const AttendanceData* page = (tables().*pageOf)(day);
    rewards.push_back(page ? page->Reward : RewardData{});
  }
  return rewards;
}

}  // namespace

void AttendanceCalendar::created() {
  btnGet->clicked = [this] { getReward(); };
}

void AttendanceCalendar::redraw() {
  const Book now = book();
  btnGet->setInteractable(now.open);
  itemList.fill(static_cast<int>(now.days.size()), [&](ItemWiget& row, int day) {
    const RewardData& reward = now.days[static_cast<std::size_t>(day)];
    const bool taken = day < now.nextDay();
    row.day->setText(formatText("Day {0}", day + 1));
    row.icon->setSprite(GetItemIconSprite(reward.ItemType, reward.DataId));
    row.value->setText(ToMoneyString(reward.Value));
    row.icon->node().opacity = row.value->node().opacity = taken ? 0.16f : 1;
    row.bgOn->setActive(!taken);
    row.check->setActive(taken);
    row.focus->setActive(day == now.nextDay() && now.open);
  });
}

void AttendanceCalendar::getReward() {
  const Book before = book();
  claim();
  if (book().daysTaken != before.daysTaken) {
    const auto day = static_cast<std::size_t>(before.nextDay());
    showRewardFlight(before.days[day], itemList[day].node().canvasPosition());
  }
  Hide();
}

AttendanceCalendar::Book AttendancePopup::book() const {
  return {rewardsOf(tables().GetAttendanceDataSize(), &AchievementTables::GetAttendanceData),
          account().AttendanceDay, player().IsAttendanceAvailable()};
}
void AttendancePopup::claim() { player().GiveAttendanceReward(); }

void WeeklyAttendancePopup::created() {
  AttendanceCalendar::created();
  const bool weapon = player().IsAvailableEquipemntDraw(DrawType::DRAW_WEAPON);
  lastWeapon->setActive(weapon);
  lastDiamonds->setActive(!weapon);
  lastCount->setText(formatText("{0:N0}", tables().ruleInt("WEEKEND_DIA_COUNT")));
}

// Its button is its only way out, and is never off.
AttendanceCalendar::Book WeeklyAttendancePopup::book() const {
  return {rewardsOf(tables().GetWeeklyAttendanceDataSize(), &AchievementTables::GetWeeklyAttendanceData),
          account().WeeklyAttendanceDay, true};
}
void WeeklyAttendancePopup::claim() { player().GiveWeeklyAttendanceReward(); }

COMPONENT(AttendancePopup)
COMPONENT(WeeklyAttendancePopup)
