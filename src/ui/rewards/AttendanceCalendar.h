// A calendar that rewards a day of play. AttendancePopup and WeeklyAttendancePopup say what is in it.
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
    std::vector<RewardData> days;  // what each brings
    int daysTaken;
    bool open;  // the next day is on offer

    // From 0. A book that is full begins anew.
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
