// Plays several effects together: all visible <effect> nodes below it, each after its own delay.
#pragma once

#include "engine/motion/EffectView.h"

class AnimationController : public Component {
 public:
  void SetVisible(bool visible);
  void Play();
  float GetMaxLength() const;  // seconds; -1 if there are no effects
};
