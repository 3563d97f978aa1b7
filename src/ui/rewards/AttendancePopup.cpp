// The daily book of gifts.
#include "app/Amounts.h"
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/Rules.h"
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
    return {rewardsOf(tables().GetAttendanceDataSize(), &AchievementTables::GetAttendanceData),
            account().AttendanceDay, player().IsAttendanceAvailable()};
  }
  void claim() override { player().GiveAttendanceReward(); }
};

COMPONENT(AttendancePopup)

}  // namespace
