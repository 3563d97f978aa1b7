// Plays a visual effect on a node, usually each time the node is shown. Widgets that come after this node
// among its siblings are drawn above the effect.
#pragma once

#include <optional>
#include <string_view>

#include "engine/Node.h"
#include "engine/motion/Particles.h"

class EffectView : public Component {
 public:
  // Chooses the effect: "hit", or "hit/blue" for a variant. If there is no such effect, nothing is shown.
  void setEffect(std::string_view name);
  // Returns the time until everything is gone. For a loop, it is the length of one round.
  float seconds() const { return effect_ ? delay + effect_->seconds() : 0; }

  float unit = 1;           // scale of the drawings: 0.01 on the battlefield, which is enlarged 100 times
  bool playsAtOnce = true;  // plays when it is shown, and when an effect is chosen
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
