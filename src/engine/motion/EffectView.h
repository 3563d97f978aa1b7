// A visual effect on a node. It plays each time it is shown, and is drawn where it stands among its siblings:
// before a widget it lies under it.
#pragma once

#include <optional>
#include <string_view>

#include "engine/Node.h"
#include "engine/motion/Particles.h"

class EffectView : public Component {
 public:
  // "hit", or "hit/blue" for a variant. Nothing is shown when there is no such effect.
  void setEffect(std::string_view name);
  float seconds() const { return effect_ ? delay + effect_->seconds() : 0; }  // until all is gone

  float unit = 1;           // canvas units for one unit of the node: on the field 0.01
  bool playsAtOnce = true;  // when shown
  float delay = 0;          // seconds from `play` to its first sign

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
