// Chooses the targets of units, and where they walk.
#include <limits>

#include "battle/Battle.h"
#include "battle/FieldPlaces.h"
#include "engine/Engine.h"
#include "tables/SkillTables.h"

void BattleUnit::behavior() {
  if (!battle().InBattle() || IsDied() || state_ == CreatureState::HAPPY || untagged_) return;
  if (state_ == CreatureState::APPEAR) return ChangeState(CreatureState::IDLE);
  if (manualMovement_) return;
  if (battle().units(targetTag_).empty()) return ChangeState(CreatureState::IDLE);
  if (!skillUpdate_) return;
  if (!getLivingTargets(targetTag_)) return ChangeState(CreatureState::IDLE);
  checkAvailableSkill();
  updateDirection();
}

bool BattleUnit::getLivingTargets(BattleTag tag) {
  livingTargets_.clear();
  for (BattleUnit* unit : battle().units(tag))
    if (!unit->IsDied()) livingTargets_.push_back(unit);
  return !livingTargets_.empty();
}

// Fills targetUnits_ with the living targets in range, the nearest first. Returns false if there are none.
bool BattleUnit::getAttackTargets(const SkillData& skill, float wider) {
  bool bySight = skill.SightRange > 0 && skill.Target == SkillTarget::RANDOM_ENEMY;
  float attackRadius = skill.TargetRange + wider, sightRadius = skill.SightRange + wider;
  Vec2 halfBox = battle().mode().openField ? Vec2{0.25f, 0.15f} : Vec2{0.5f, 0.5f};
  Vec2 center = getCenterPos();
  float nearest = std::numeric_limits<float>::max();
  BattleUnit* closest = nullptr;
  targetUnits_.clear();
  sightCandidates_.clear();
  for (BattleUnit* unit : livingTargets_) {
    if (unit->IsDied() || !unit->IsTargetable) continue;
    Vec2 way = unit->getCenterPos() - center, half = unit->Box2DSize() * halfBox;
    unit->distanceFromEnemy_ = way.length();
    if (unit->distanceFromEnemy_ <= nearest) {
      nearest = unit->distanceFromEnemy_;
      closest = unit;
    }
    float toBox =
        Vec2{std::max(std::abs(way.x) - half.x, 0.f), std::max(std::abs(way.y) - half.y, 0.f)}.length();
    if (bySight && toBox <= sightRadius) sightCandidates_.push_back(unit);
    if (toBox <= attackRadius) targetUnits_.push_back(unit);
  }
  closestEnemy_ = closest;
  if (!sightCandidates_.empty()) {
    // Keeps the chosen target for a moment before choosing another one.
    BattleUnit* locked = lockedSightEnemy_.get();
    double now = engine().time.now;
    if (!locked || now >= lockedSightEnemyUntil_ ||
        std::ranges::find(sightCandidates_, locked) == sightCandidates_.end()) {
      locked = sightCandidates_[static_cast<std::size_t>(
          chance().range(0, static_cast<int32>(sightCandidates_.size())))];
      lockedSightEnemy_ = locked;
      lockedSightEnemyUntil_ = now + 0.4;
    }
    closestEnemy_ = locked;
  }
  std::ranges::sort(targetUnits_, {}, &BattleUnit::distanceFromEnemy_);
  return !targetUnits_.empty();
}

void BattleUnit::checkMove() {
  const BattleUnit* enemy = closestEnemy_.get();
  if (!enemy || state_ == CreatureState::ATTACK || manualMovement_) return;
  if (myTag_ == BattleTag::Monster && battle().mode().enemiesWander) return;
  TargetPos = enemy->getCenterPos();
  ChangeState(CreatureState::MOVE);
}
