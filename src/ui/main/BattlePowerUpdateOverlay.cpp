#include "ui/main/BattlePowerUpdateOverlay.h"

#include "app/Amounts.h"
#include "engine/Templates.h"

namespace {

constexpr double counting = 0.4, held = 0.8, fading = 0.25;  // seconds

// Returns the power with all its digits, or in a short form from 1e15 on, such as "1E 234D".
std::string powerText(double power) { return power < 1e15 ? ToMoneyString(power) : ToDamageString(power); }

}  // namespace

void BattlePowerUpdateOverlay::SetData(double prevPower, double nextPower) {
  nextPower_ = nextPower;
  counted_ = std::lerp(prevPower, nextPower, 0.9);
  time_ = 0;
  curPower->setText(powerText(counted_));
  powerDiff->setText("(+" + powerText(nextPower - prevPower) + ")");
  node().opacity = 1;
  node().setActive(true);
}

void BattlePowerUpdateOverlay::frame() {
  time_ += delta();
  counted_ = std::lerp(counted_, nextPower_, std::min(time_ / counting, 1.0));
  curPower->setText(powerText(counted_));
  node().opacity = static_cast<float>(std::clamp(1 - (time_ - held) / fading, 0.0, 1.0));
  if (time_ >= held + fading) node().setActive(false);
}

COMPONENT(BattlePowerUpdateOverlay)
