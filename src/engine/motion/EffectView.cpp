#include "engine/motion/EffectView.h"

#include "engine/Attributes.h"
#include "engine/Engine.h"
#include "engine/Templates.h"

void EffectView::setEffect(std::string_view name) {
  effect_ = engine().effects ? engine().effects->find(std::string(name)) : nullptr;
  particles_.reset();
  if (engine().effects && !effect_ && !name.empty())
    logWarning("{}: there is no effect \"{}\"", placeOf(node()), name);
  if (!effect_) return;
  particles_.emplace(effect_, engine().visualRandom);
  if (isShown() && playsAtOnce) play();
}

void EffectView::play() {
  if (!particles_) return;
  waits_ = delay;
  if (waits_ > 0)
    particles_->clear();
  else
    particles_->play();
}
void EffectView::clear() {
  waits_ = 0;
  if (particles_) particles_->clear();
}

void EffectView::shown() {
  if (playsAtOnce) play();
}

void EffectView::frame() {
  if (waits_ > 0 && (waits_ -= delta()) <= 0) particles_->play();
  // Uses the placement in the parent, not on the canvas. Otherwise, particles that stay behind on the ground
  // would move with the camera.
  if (running()) particles_->update(delta(), node().placement() * Placement::of({}, 0, {unit, unit}));
}

void EffectView::draw(Painter& painter, const Placement& at, float opacity) {
  if (running()) particles_->draw(painter, at * Placement::of({}, 0, {unit, unit}), opacity);
}

bool EffectView::set(std::string_view attribute, std::string_view value) {
  if (attribute == "effect")
    setEffect(value);
  else if (attribute == "delay")
    delay = numberOf(value);
  else if (attribute == "unit")
    unit = numberOf(value);
  else if (attribute == "plays")
    playsAtOnce = isOn(value);
  else
    return false;
  return true;
}

TAG("effect", EffectView)
