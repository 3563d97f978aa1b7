// Plays a visual effect on a node each time the node is shown. The effect is drawn in the order of the
// siblings: if it comes before a widget, it is below it.
#pragma once

#include <optional>
#include <string_view>

#include "engine/Node.h"
#include "engine/motion/Particles.h"

class EffectView : public Component {
 public:
  // "hit", or "hit/blue" for a variant. Nothing is shown if there is no such effect.
  void setEffect(std::string_view name);
  float seconds() const { return effect_ ? delay + effect_->seconds() : 0; }  // until everything is gone

  float unit = 1;           // canvas units per unit of the node: 0.01 on the battlefield
  bool playsAtOnce = true;  // when shown
  float delay = 0;          // seconds from play() until something is seen

  void play();
  void clear();
  bool running() const { return waits_ > 0 || (particles_ && particles_->running()); }

  void shown() override;
  void hidden() override { clear(); }
  void frame() override;
  void draw(Painter& painter, const Placement& at, float opacity) override;
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  const Effect* effect_ = nullptr;
  std::optional<Particles> particles_;
  float waits_ = 0;
};
