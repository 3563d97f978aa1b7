// The minutes and seconds that are left in a fight.
#include <cmath>

#include "base/Format.h"
#include "engine/Templates.h"
#include "engine/widgets/Label.h"
#include "ui/fight/BattleWidget.h"

namespace {

class TimeLeft : public BattleWidget {
  PARTS((Label, seconds, "Text"))

  void redraw() override {
    constexpr int urgent = 5;
    const int left = static_cast<int>(std::ceil(battle().PassedTime));
    seconds->setText(formatText("{0}:{1:D2}", left / 60, left % 60));
    seconds->color = left <= urgent ? Color::rgb(0xff7a80) : Color();
  }
};

COMPONENT(TimeLeft)

}  // namespace
