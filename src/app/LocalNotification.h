// Reminders at a time of day. They are shown as toasts, so they only appear while the game is running.
#pragma once

#include <string>
#include <vector>

#include "app/SingletonObject.h"
#include "base/DateTime.h"

class LocalNotification : public SingletonObject<LocalNotification> {
 public:
  enum class TimeRange { Morning, AfterNoon, Dinner, Night, SELECT };

  struct Scheduled {
    int32 id;
    DateTime at;  // of the device
    std::string title, content;
  };

  // Shows a reminder at 6, 12, 18 or 24 o'clock of the device, or at the given time. If that time has already
  // passed, adds a day.
  static void SimpleNotification(std::string title, std::string content, TimeRange range,
                                 DateTime selected = {});
  // Returns false if the system doesn't let the game show reminders.
  static bool RequestPermission();
  static void ClearNotifications() { Instance->scheduled_.clear(); }
  static const std::vector<Scheduled>& scheduled() { return Instance->scheduled_; }

  void frame() override;

 private:
  std::vector<Scheduled> scheduled_;
  int32 nextId_ = 0;
};
