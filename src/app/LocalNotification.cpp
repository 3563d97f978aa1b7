#include "app/LocalNotification.h"

#include "app/Application.h"
#include "app/Popup.h"

bool LocalNotification::RequestPermission() { return !Application::refuses("notifications"); }

void LocalNotification::SimpleNotification(std::string title, std::string content, TimeRange range,
                                           DateTime selected) {
  if (!RequestPermission()) return;
  DateTime now = Application::clock().localTime();
  DateTime at =
      range == TimeRange::SELECT ? selected : now.date().addHours(6 * (static_cast<int>(range) + 1));
  if (at < now) at = at.addDays(1);
  Instance->scheduled_.push_back({Instance->nextId_++, at, std::move(title), std::move(content)});
}

void LocalNotification::frame() {
  if (scheduled_.empty()) return;
  DateTime now = Application::clock().localTime();
  for (const Scheduled& due : scheduled_)
    if (due.at <= now) Popup::Notification(due.title + "\n" + due.content, 2.5);
  std::erase_if(scheduled_, [now](const Scheduled& due) { return due.at <= now; });
}
