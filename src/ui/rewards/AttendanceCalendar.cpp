#include "ui/rewards/AttendanceCalendar.h"

#include "app/Amounts.h"
#include "app/Items.h"
#include "player/PlayerAccess.h"
#include "player/growth/Bonuses.h"
#include "ui/shared/RewardFlight.h"

void AttendanceCalendar::created() {
  btnGet->clicked = [this] { getReward(); };
}

void AttendanceCalendar::redraw() {
  const Book now = book();
  btnGet->setInteractable(now.open);
  itemList.fill(static_cast<int>(now.days.size()), [&](ItemWiget& row, int day) {
    const RewardData& reward = now.days[static_cast<std::size_t>(day)];
    const bool taken = day < now.nextDay();
    const bool great = day % 7 == 6;  // the last day of a week has a larger reward
    row.day->setText(formatText("Day {0}", day + 1));
    if (great && reward.ItemType == ItemType::DIAMOND)
      row.icon->setSprite("UI_Guide", "gem");  // this picture is drawn for the larger size
    else
      row.icon->setSprite(GetItemIconSprite(reward.ItemType, reward.DataId));
    row.value->setText(ToMoneyString(reward.Value));
    row.icon->node().opacity = row.value->node().opacity = taken ? 0.16f : 1;
    row.great->setActive(great && !taken);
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
