/*
 * Formats seconds as clock texts, and rewrites its label only when the shown second changes.
 */
#include "widgets/Countdown.h"

#include <algorithm>

#include "base/Format.h"
#include "engine/Templates.h"
#include "engine/widgets/Label.h"
#include "player/PlayerAccess.h"

std::string timeText(double seconds) {
  const int64 all = whole(std::max(seconds, 0.0));
  return formatText("{0:D2}:{1:D2}:{2:D2}", all / 3600, all / 60 % 60, all % 60);
}

std::string durationText(double seconds) {
  constexpr int64 day = 24 * 60 * 60;
  // For example, 90061 seconds give "1d 01:01:01".
  const int64 all = whole(seconds);
  const std::string clock = timeText(static_cast<double>(all % day));
  return all < day ? clock : formatText("{0}d {1}", all / day, clock);
}

void Countdown::frame() {
  if (!left) return;
  // Rounding up keeps "00:00:01" until the time has really run out.
  int now = static_cast<int>(std::ceil(std::max(left(), 0.0)));
  if (now == shown_) return;
  // A countdown that is at zero from the start never calls over, since shown_ is then still -1.
  bool ends = now == 0 && shown_ > 0;
  shown_ = now;
  if (auto* label = node().below<Label>()) label->setText(timeText(now));
  if (auto call = over; ends && call) call();
}

COMPONENT(Countdown)
