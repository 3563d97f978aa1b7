// The positions of skills, their movement, and how they look.
#include "app/DataGame.h"
#include "battle/Battle.h"
#include "battle/FieldPlaces.h"
#include "battle/Skill.h"
#include "engine/Engine.h"
#include "engine/motion/EffectView.h"

namespace {
constexpr float degrees = 180 / std::numbers::pi_v<float>;

bool effectsWanted() {
  return DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::SkillEffects];
}
}  // namespace

float playEffect(Lease& object, float atLeast) {
  bool wanted = effectsWanted();
  float longest = atLeast;
  auto play = [&](const Node& node) {
    auto* view = node.get<EffectView>();
    if (!view) return;
    if (wanted)
      view->play();
    else
      view->clear();
    longest = std::max(longest, view->seconds());
  };
  play(*object);
  for (const Node* child : object->children()) play(*child);
  return longest;
}

// Skills that are attached to their target have positions relative to it. All others use world positions.
void Skill::place() {
  const BattleUnit &caster = *caster_, &target = *target_;
  Random& chance = Battle::Instance->chance();
  if (data_->TargetAttach) {
    basePos_ = {};
  } else if (data_->Target == SkillTarget::WORLD) {
    basePos_ = caster.getCenterPos();
  } else {
    basePos_ = target.getCenterPos();
    // A random point within TargetRange, more often near its edge: a point on a sphere, seen from above.
    if (data_->Target == SkillTarget::RANDOM) {
      float height = anyBetween(-1, 1, chance), angle = anyBetween(0, 2 * std::numbers::pi_v<float>, chance);
      basePos_ +=
          Vec2{std::cos(angle), std::sin(angle)} * (data_->TargetRange * std::sqrt(1 - height * height));
    }
  }
  float lift = data_->Pos == SkillPos::TOP ? 0.5f : data_->Pos == SkillPos::BOTTOM ? -0.5f : 0;
  auto number = static_cast<float>(number_);
  object_->position +=
      basePos_ + Vec2{mirror_ * (data_->SpawnOffsetX + data_->SpawnIntervalX * number),
                      data_->SpawnOffsetY + data_->SpawnIntervalY * number + lift * target.UiHeight()};
  object_->depth = target.getCenterPos().y - 0.01f;  // in front of its target, but behind the player's hero
  if (data_->TargetAttach && data_->ActionType == SkillActionType::BUFF)
    object_->setSibling(0);  // behind the unit
}

Vec2 Skill::basePos() const { return data_->TargetAttach && target_ ? target_->getCenterPos() : basePos_; }

void Skill::setOff() {
  auto number = static_cast<float>(number_);
  Vec2 end{mirror_ * (data_->EndOffsetX + data_->EndIntervalX * number),
           data_->EndOffsetY + data_->EndIntervalY * number};
  Vec2 from = object_->position;
  flight_ = {from, from, 0, data_->Duration, 0};
  switch (data_->MoveType) {
    case SkillMoveType::NONE:
      flight_.seconds = 0;
      break;
    case SkillMoveType::FORWARD: {
      Vec2 way = target_->getCenterPos() - (basePos_ + end);
      float length = way.length();
      way = way * (data_->MoveDistance / (length > 0 ? length : 1));
      object_->rotation = std::atan2(way.y, way.x) * degrees;
      // The skill always has the same speed, however long its way is.
      flight_.to = caster_->getCenterPos() + way + Vec2{0, data_->SpawnOffsetY};
      float distance = (flight_.to - from).length(), speed = data_->MoveDistance / data_->Duration;
      flight_.seconds = distance > 0 && speed > 0 ? distance / speed : 0.01f;
      flight_.after = data_->HitTime;
      if (flight_.after > 0) object_->opacity = 0;
      break;
    }
    case SkillMoveType::MULTIPLE_DIRECTIONS: {
      auto angle = static_cast<float>(data_->SpawnCount > 0 ? number_ * (360 / data_->SpawnCount) : 0);
      flight_.to = caster_->getCenterPos() +
                   Vec2{std::cos(angle / degrees), std::sin(angle / degrees)} * data_->MoveDistance;
      break;
    }
    case SkillMoveType::TARGET_POINT:
      flight_.to = from + end;
      break;
    case SkillMoveType::RIGHT_AND_LEFT:
      flight_.seconds = 0;
      dash();
      break;
  }
}

void Skill::move(float seconds) {
  if (flight_.seconds <= 0 || !object_) return;
  if (flight_.after > 0) {
    flight_.after -= seconds;
    if (flight_.after > 0 || cancelled_) return;
    object_->opacity = 1;
    playEffect(object_, 0);
    return;
  }
  flight_.passed = std::min(flight_.passed + seconds, flight_.seconds);
  object_->position = lerp(flight_.from, flight_.to, flight_.passed / flight_.seconds);
}

// Makes the caster run through the target ExecCount times, from one side to the other.
void Skill::dash() {
  BattleUnit& caster = *caster_;
  const BattleUnit& target = *target_;
  Engine& engine = caster.engine();
  engine.tweens.killOf(caster.node());
  caster.SetDash(data_->Duration);
  Tween run = engine.tweens.play();
  float x = caster.node().position.x;
  for (int pass = 0; pass < data_->ExecCount; ++pass) {
    Random& chance = Battle::Instance->chance();
    float side = target.node().position.x < x ? -1.f : 1.f;
    float aside = anyBetween(0, data_->MoveDistance, chance) * (chance.range(0, 2) ? 1.f : -1.f);
    Vec2 to{target.node().position.x + side * data_->MoveDistance,
            target.node().position.y + 0.5f * target.UiHeight() + aside};
    x = to.x;
    run.call([unit = Weak<BattleUnit>(&caster), side] {
      if (unit) unit->node().scale.x = side * std::abs(unit->node().scale.x);
    });
    run.append(moveTo(caster.node(), to, intervalTime_, Ease::Linear));
  }
}

bool Skill::isInRange(Vec2 point, const BattleUnit& unit, float range) const {
  float scale = object_ ? std::abs(object_->scale.x) : 1;
  float reach = unit.Box2DSize().x / 2 + boxSize_.x * scale / 2 + range;
  return std::abs(unit.getCenterPos().x - point.x) <= reach;
}

void targetHitEffect(const BattleUnit& unit, const std::string& effect) {
  if (effect.empty()) return;
  Lease object = ObjectPool::Instance->GetObject(effect, *unit.node().parent());
  if (!object) return;
  Random& show = unit.engine().visualRandom;
  object->position = unit.getCenterPos() + Vec2{static_cast<float>(show.range(-0.2, 0.2)),
                                                unit.UiHeight() * static_cast<float>(show.range(0.35, 0.7))};
  object->depth = unit.getCenterPos().y - 0.02f;
  object.endAfter(playEffect(object, 1));
}

void SpawnWorldHitEffectsAround(const BattleUnit& unit, const std::string& effect, int count, float radius,
                                float yJitter) {
  if (effect.empty()) return;
  Random& show = unit.engine().visualRandom;
  for (int i = 0; i < count; ++i) {
    Lease object = ObjectPool::Instance->GetObject(effect, *unit.node().parent());
    if (!object) continue;
    Vec2 place = anyInCircle(show) * Vec2{radius, radius * 0.25f};
    object->position =
        unit.getCenterPos() + place + Vec2{0, static_cast<float>(show.range(-double(yJitter), yJitter))};
    object->depth = object->position.y;
    object.endAfter(playEffect(object, 1));
  }
}
