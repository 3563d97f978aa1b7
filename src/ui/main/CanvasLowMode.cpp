#include "ui/main/CanvasLowMode.h"

#include "app/Amounts.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/main/CanvasMain.h"
#include "widgets/Countdown.h"

namespace {

constexpr double blinkPeriod = 3, totalsPeriod = 3, holdToLeave = 1;  // seconds

void setLowMode(Engine& engine, bool on) {
  if (Node* display = engine.findShown("Canvas Main")) display->get<CanvasMain>()->SetLowMode(on);
}

}  // namespace

void CanvasLowMode::created() {
  SetState(true);
  listen(screen->onDown, [this] {
    touch_ = true;
    touchTimer_ = 0;
    timerSlider->setValueSilently(0);
    timerSlider->node().setActive(true);
  });
  listen(screen->onUp, [this] { touch_ = false; });
}

void CanvasLowMode::SetState(bool alive) {
  state->setAlias(alive ? "CODE_TEXT_LOWMODE_BATTLE" : "CODE_TEXT_LOWMODE_FAIL");
}

void CanvasLowMode::shown() {
  infoUpdateTime_ = 0;
  writeTotals();
}

void CanvasLowMode::fixedStep() {
  blink();
  infoUpdateTime_ += Time::fixedStep;
  if (infoUpdateTime_ >= totalsPeriod) {
    infoUpdateTime_ -= totalsPeriod;
    writeTotals();
  }
  followHold();
}

// The texts fade out in the first half of the period, and are fully visible in the second half.
void CanvasLowMode::blink() {
  timer_ = std::fmod(timer_ + Time::fixedStep, blinkPeriod);
  constexpr double half = blinkPeriod / 2;
  blinking->opacity = timer_ < half ? static_cast<float>(1 - timer_ / half) : 1;
}

void CanvasLowMode::writeTotals() {
  const PlayInfoData& gained = player().PlayInfoForLowMode;
  auto write = [](Label& line, const char* name, const std::string& value) {
    line.setText(GetText("TEXT_NAMED_NUMBER", GetText(name), value));
  };
  double kills = gained.TotalTime > 0 ? gained.WinningCount * 60.0 / gained.TotalTime : 0;
  write(*totalTime, "TEXT_SAVING_MODE_TIME", timeText(std::floor(gained.TotalTime)));
  write(*monsterKillPerMin, "TEXT_SAVING_MODE_MONSTER_KILL_COUNT_PER_MIN", formatText("{0:N1}/min", kills));
  write(*totalDiamond, "TEXT_SAVING_MODE_TOTAL_DIAMOND", ToMoneyString(gained.TotalDiamond));
  write(*totalGold, "TEXT_SAVING_MODE_TOTAL_GOLD", ToDamageString(gained.TotalGold));
  write(*totalExp, "TEXT_SAVING_MODE_TOTAL_EXP", ToDamageString(gained.TotalExp));
}

// Fills the bar while a finger is held on the screen, and empties it if the finger is lifted. A full bar ends
// power saving.
void CanvasLowMode::followHold() {
  touchTimer_ = std::max(touchTimer_ + (touch_ ? Time::fixedStep : -Time::fixedStep), 0.0);
  if (touch_ && touchTimer_ >= holdToLeave) {
    touch_ = false;
    touchTimer_ = 0;
    setLowMode(engine(), false);
  }
  timerSlider->setValueSilently(static_cast<float>(touchTimer_ / holdToLeave));
  timerSlider->node().setActive(touchTimer_ > 0);
}

COMPONENT(CanvasLowMode)

// A button that closes its popup and switches to power saving.
class SavePower : public Component {
  void created() override {
    node().get<Button>()->clicked = [this] {
      setLowMode(engine(), true);
      node().above<StackPopup>()->Hide();
    };
  }
};
COMPONENT(SavePower)
