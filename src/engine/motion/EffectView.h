// Plays a visual effect on a node each time the node is shown. Widgets that come after this node among its
// siblings are drawn above the effect.
#pragma once

#include <optional>
#include <string_view>

#include "engine/Node.h"
#include "engine/motion/Particles.h"

class EffectView : public Component {
 public:
  // Chooses the effect: "hit", or "hit/blue" for a variant. If there is no such effect, nothing is shown.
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
