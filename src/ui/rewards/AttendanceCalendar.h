// A calendar with a reward for each day of play. AttendancePopup and WeeklyAttendancePopup define its
// content.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "records/RewardData.h"

class AttendanceCalendar : public StackPopup {
 public:
  void created() override;

 protected:
  struct Book {
    std::vector<RewardData> days;  // the reward for each day
    int daysTaken;
    bool open;  // whether the button for the next reward is enabled

    // Returns the index of the day whose reward is next. After the last day, the calendar starts again.
    int nextDay() const { return daysTaken < std::ssize(days) ? daysTaken : 0; }
  };
  virtual Book book() const = 0;
  virtual void claim() = 0;

  void redraw() override;

 private:
  ROW(ItemWiget, (Node, bgOn), (Image, icon), (Label, day), (Label, value), (Node, check), (Node, focus),
      (Node, great))
  PARTS((Button, btnGet))
  ROWS((ItemWiget, itemList))

  void getReward();
};
