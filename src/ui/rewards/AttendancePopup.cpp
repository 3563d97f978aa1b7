// The calendar with the daily gifts.
#include "app/Amounts.h"
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/rewards/AttendanceCalendar.h"

namespace {

class AttendancePopup : public AttendanceCalendar {
  PARTS((Image, gift), (Label, giftCount))

  void redraw() override {
    AttendanceCalendar::redraw();
    const Book now = book();
    if (now.days.empty()) return;
    const RewardData& next = now.days[static_cast<std::size_t>(now.nextDay())];
    gift->setSprite(GetItemIconSprite(next.ItemType, next.DataId));
    giftCount->setText(ToMoneyString(next.Value));
  }

  Book book() const override {
    std::vector<RewardData> days;
    for (int32 day = 1; day <= tables().GetAttendanceDataSize(); ++day)
      days.push_back(player().GetAttendanceReward(day));
    return {days, account().AttendanceDay, player().IsAttendanceAvailable()};
  }
  void claim() override { player().GiveAttendanceReward(); }
};

COMPONENT(AttendancePopup)

}  // namespace
