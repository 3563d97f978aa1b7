#include "engine/motion/Figure.h"

#include "engine/Attributes.h"
#include "engine/Engine.h"
#include "engine/Templates.h"

void Figure::setRig(std::string_view name) {
  const Rig* rig = engine().rigs ? engine().rigs->find(std::string(name)) : nullptr;
  if (engine().rigs && !rig && !name.empty()) logWarning("{}: there is no rig \"{}\"", placeOf(node()), name);
  skeleton_.emplace(rig);
}

void Figure::shown() {
  if (!clip_.empty()) skeleton_->play(clip_, loops_);
}

void Figure::frame() {
  skeleton_->update(delta());
  if (flinch_ <= 0) return;
  constexpr float flinchSeconds = 0.22f;
  flinch_ = std::max(flinch_ - delta() / flinchSeconds, 0.f);
  skeleton_->tint.g = skeleton_->tint.b = 1 - 0.55f * flinch_;
}

void Figure::draw(Painter& painter, const Placement& at, float opacity) {
  Vec2 squash{1 + 0.04f * flinch_, 1 - 0.05f * flinch_};
  skeleton_->draw(painter, at * Placement::of({}, 0, squash * unit), opacity);
}

std::optional<Placement> Figure::bone(std::string_view name) {
  auto place = skeleton_->bone(name);
  if (!place) return std::nullopt;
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
    clip_ = value;
  else if (attribute == "loop")
    loops_ = isOn(value);
  else if (attribute == "speed")
    skeleton_->speed = numberOf(value);
  else if (attribute == "unit")
    unit = numberOf(value);
  else
    return false;
  return true;
}

void BoneFollower::lateFrame() {
  Node* parent = node().parent();
  auto* figure = parent->above<Figure>();
  auto place = figure ? figure->bone(bone) : std::nullopt;
  if (!place) return;
  node().setCanvasPosition({place->x, place->y});
  if (turns) node().rotation = angleOf(*place) - angleOf(parent->onCanvas());
}

bool BoneFollower::set(std::string_view attribute, std::string_view value) {
  if (attribute == "bone")
    bone = value;
  else if (attribute == "turns")
    turns = isOn(value);
  else
    return false;
  return true;
}

TAG("figure", Figure)
TAG("follower", BoneFollower)
