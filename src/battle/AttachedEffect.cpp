#include "battle/AttachedEffect.h"

#include "engine/Attributes.h"
#include "engine/Templates.h"
#include "engine/motion/EffectView.h"
#include "engine/motion/Figure.h"

void AttachedEffect::SetEffectActive(Node& unit, std::string_view name, bool active) {
  Node* anchor = unit.find(name);
  auto* attached = anchor ? anchor->get<AttachedEffect>() : nullptr;
  if (!attached) return;
  if (active)
    attached->Show();
  else
    attached->Hide();
}

void AttachedEffect::Show() {
  if (effect_)
    replay();
  else if (!waiting_)
    start(run());
}

void AttachedEffect::Hide() {
  stopRoutines();
  waiting_ = false;
  effect_.end();
}

Routine AttachedEffect::run() {
  waiting_ = true;
  if (delay_ > 0) co_await seconds(delay_);
  waiting_ = false;
  effect_ = ObjectPool::Instance->GetObject(pool_.empty() ? node().name : pool_, node(), true);
  if (!effect_) co_return;
  std::optional<Placement> bone = boneNow();
  baseAngle_ = effect_->rotation + angle_ - (bone ? angleOf(*bone) : 0);
  effect_->position = offset_;
  replay();
  lateFrame();

  std::optional<float> lasts = seconds_;
  if (endsWithClip_) {
    Figure* figure = node().above<Figure>();
    lasts = figure && !figure->skeleton().current().empty() ? figure->skeleton().currentSeconds() : 1;
  }
  if (lasts) effect_.endAfter(std::max(*lasts - delay_, 0.f));
}

void AttachedEffect::replay() {
  if (Figure* figure = effect_->get<Figure>()) figure->skeleton().play(clip_, loops_);
  effect_->eachBelow<EffectView>([](EffectView& view) {
    view.clear();
    view.play();
  });
}

std::optional<Placement> AttachedEffect::boneNow() const {
  Figure* figure = node().above<Figure>();
  std::optional<Placement> bone = figure ? figure->skeleton().bone(bone_) : std::nullopt;
  if (bone) bone->x *= figure->unit, bone->y *= figure->unit;
  return bone;
}

void AttachedEffect::lateFrame() {
  if (!effect_) return;
  std::optional<Placement> bone = boneNow();
  effect_->rotation = baseAngle_ + (bone ? angleOf(*bone) : 0);
  if (!bone) return;
  node().position = {bone->x, bone->y};
  float size = scales_ ? std::sqrt(std::abs(bone->determinant())) : 1;
  node().scale = {size, size};
}

bool AttachedEffect::set(std::string_view attribute, std::string_view value) {
  if (attribute == "effect")
    pool_ = value;
  else if (attribute == "bone")
    bone_ = value;
  else if (attribute == "offset")
    offset_ = pairOf(value);
  else if (attribute == "angle")
    angle_ = numberOf(value);
  else if (attribute == "scales")
    scales_ = isOn(value);
  else if (attribute == "delay")
    delay_ = numberOf(value);
  else if (attribute == "seconds" && value == "clip")
    endsWithClip_ = true;
  else if (attribute == "seconds")
    seconds_ = numberOf(value);
  else if (attribute == "plays")
    clip_ = value;
  else if (attribute == "loop")
    loops_ = isOn(value);
  else
    return false;
  return true;
}

TAG("attached", AttachedEffect)
