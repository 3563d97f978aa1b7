// The two calendars that reward a day of play: the daily book, and the week with a weapon at its end.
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
    std::vector<RewardData> days;
    int daysTaken;
    bool open;  // the next day is on offer

    // From 0. A book that is full begins anew.
    int nextDay() const { return daysTaken < std::ssize(days) ? daysTaken : 0; }
  };
  virtual Book book() const = 0;
  virtual void claim() = 0;

  void redraw() override;

 private:
  ROW(ItemWiget, (Node, bgOn), (Image, icon), (Label, day), (Label, value), (Node, check), (Node, focus))
  PARTS((Button, btnGet))
  ROWS((ItemWiget, itemList))

  void getReward();
};

class AttendancePopup : public AttendanceCalendar {
  Book book() const override;
  void claim() override;
};

class WeeklyAttendancePopup : public AttendanceCalendar {
 public:
  void created() override;

 private:
  PARTS((Node, lastWeapon), (Node, lastDiamonds), (Label, lastCount, "Window/lastObj/lastDiamonds/Text"))

  Book book() const override;
  void claim() override;
};
