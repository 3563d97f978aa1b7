// Effects that belong together: all <effect> nodes below play as one, each after its own delay.
#pragma once

#include "engine/motion/EffectView.h"

class AnimationController : public Component {
 public:
  void SetVisible(bool visible);
  void Play();
  float GetMaxLength() const;  // seconds; -1 when there are none
};
