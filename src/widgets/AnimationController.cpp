/*
 * Each call searches the nodes below again, so effects that are added later are included without
 * being registered.
 */
#include "widgets/AnimationController.h"

#include <algorithm>

#include "engine/Templates.h"

void AnimationController::SetVisible(bool visible) {
  node().eachBelow<EffectView>([&](EffectView& effect) { effect.node().setActive(visible); });
}

void AnimationController::Play() {
  node().eachBelow<EffectView>([](EffectView& effect) {
    if (effect.isShown()) effect.play();
  });
}

// Hidden effects count here, too, although Play skips them.
float AnimationController::GetMaxLength() const {
  float longest = -1;
  node().eachBelow<EffectView>([&](EffectView& effect) { longest = std::max(longest, effect.seconds()); });
  return longest;
}

COMPONENT(AnimationController)
