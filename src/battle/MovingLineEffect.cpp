/*
 * Sends streaks across the canvas from right to left while Scrolling is set: frame() starts small
 * groups at a fixed interval, and addLine() makes each line after its own random delay.
 */
#include "battle/MovingLineEffect.h"

#include "app/Popup.h"
#include "engine/Engine.h"
#include "engine/Templates.h"

namespace {
constexpr float creationTime = 0.25f;
}

void MovingLineEffect::frame() {
  // The countdown stands still while Scrolling is off.
  if (!Scrolling || (untilMore_ -= delta()) > 0) return;
  untilMore_ += creationTime;
  Random& show = engine().visualRandom;
  for (int count = show.range(1, 3); count > 0; --count) start(addLine(show.range(0., double(creationTime))));
}

Routine MovingLineEffect::addLine(double delay) {
  co_await seconds(delay);
  Node* line = engine().templates->make("WorldEffect/SpeedLine", Popup::canvasNearest());
  if (!line) co_return;
  auto any = [this](int32 low, int32 high) {
    return static_cast<float>(engine().visualRandom.range(low, high));
  };
  line->position = {400, any(150, 550)};
  line->resize({any(400, 600), any(4, 8)});
  lines_.emplace_back(line);
  engine().tweens.play(moveX(*line, line->position.x - 1200, 0.45, Ease::Linear));
}

void MovingLineEffect::HideEffect() {
  Scrolling = false;
  // Lines still waiting for their delay must be stopped first, or they would appear after the
  // effect was hidden.
  stopRoutines();
  for (const Weak<Node>& line : std::exchange(lines_, {}))
    if (line) line->destroy();
}

COMPONENT(MovingLineEffect)
