/*
 * Shows a skeleton at its node: frame() advances it by the node's time, and draw() and bone()
 * scale it by `unit`. setRig() replaces the skeleton, so `rig` has to be set before `skin`, `clip`
 * or `speed`.
 */
#include "engine/Figure.h"

#include "engine/Attributes.h"
#include "engine/Engine.h"
#include "engine/Templates.h"

void Figure::setRig(std::string_view name) {
  skeleton_.emplace(engine().rigs ? engine().rigs->find(std::string(name)) : nullptr);
}

void Figure::frame() { skeleton_->update(delta()); }

void Figure::draw(Painter& painter, const Placement& at, float opacity) {
  skeleton_->draw(painter, at * Placement::of({}, 0, {unit, unit}), opacity);
}

std::optional<Placement> Figure::bone(std::string_view name) {
  auto place = skeleton_->bone(name);
  if (!place) return std::nullopt;
  // Applied from right to left: with a unit of 100, a bone at (0.5, 2) is at (50, 200) in the
  // node, and then goes to the canvas.
  return node().onCanvas() * Placement::of({}, 0, {unit, unit}) * *place;
}

bool Figure::set(std::string_view attribute, std::string_view value) {
  if (attribute == "rig")
    setRig(value);
  else if (attribute == "skin")
    skeleton_->wear(value);
  else if (attribute == "always")
    skeleton_->alwaysWear(value);
  else if (attribute == "clip")
    skeleton_->play(value, true);
  else if (attribute == "speed")
    skeleton_->speed = numberOf(value);
  else if (attribute == "unit")
    unit = numberOf(value);
  else
    return false;
  return true;
}

TAG("figure", Figure)
