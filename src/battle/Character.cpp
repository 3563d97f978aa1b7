#include "battle/Character.h"

#include <limits>

#include "app/DataGame.h"
#include "battle/Battle.h"
#include "battle/HpSlider.h"
#include "engine/motion/Figure.h"
#include "player/Player.h"
#include "tables/CommonData.h"

PropertyStorage& Character::state() const {
  // A login replaces the object with the player's state, so don't keep a reference to it.
  return role_.isPlayer || role_.isTerritorySoldier ? Player::Instance->Storage() : *storage_;
}

void Character::Init(CreatureType type, int32 creatureId, Role role) {
  beginLife();
  role_ = role;
  type_ = type;
  creatureId_ = creatureId;
  monsterKillCount_ = 0;
  takeTables();
  initBattleParam();
  RefreshCharacterVisual();
  if (role.isPlayer && !hpSlider_) hpSlider_ = HpSlider::takeFor(*this, "Battle/Slider_HealthBar_Hero");
  initSkill(0);
  ChangeState(CreatureState::IDLE, true);
}

void Character::frame() {
  if (!battle().InBattle()) return;
  placeLabel();
  if (IsDied() || State() == CreatureState::WAITING) return;
  float seconds = delta();
  stepSkillClocks();
  if (hpSlider_ && battle().mode().heroBar) hpSlider_->UpdateUi(overHead);
  if (attackTime_ > 0 && (attackTime_ -= seconds) <= 0) ChangeState(CreatureState::IDLE, true);
  if (blockTime_ > 0) {
    blockTime_ = std::max(blockTime_ - seconds, 0.f);
    if (blockTime_ == 0) ChangeState(CreatureState::IDLE, true);
    if (battle().BattleContentsType() == BattleContentsType::LEAGUE && MyTag() != BattleTag::Character)
      return;
  }
  behavior();
}

// State and animation

void Character::ChangeState(CreatureState state, bool forceState) {
  if (state == CreatureState::MOVE && Immovable) return;
  if (!forceState && (IsDied() || state == State())) return;
  state_ = state;
  switch (state) {
    case CreatureState::IDLE:
      return play(type_ == CreatureType::SOLDIER ? "idle_spear" : "idle", true, 1);
    case CreatureState::STUN:
      return play("idle", true, 1);
    case CreatureState::MOVE:
      return play("walk", true, 1);
    case CreatureState::HAPPY:
      return play("win", true, battle().ContinuousBattleMode() ? 0.7f : 1);
    case CreatureState::WAITING:
      return play(engine().visualRandom.chance(0.5) ? "idle" : "wait", true, 1);
    case CreatureState::DEAD:
      play("defeat", false, 1);
      return CleanupAfterDeath();
    default:
      return;
  }
}

void Character::PlayAttackAnim(int32 group, int32 skillId) {
  const SkillData* skill = findSkillRow(group, skillId);
  std::string_view name = skill ? std::string_view(skill->AnimationName) : "";
  float speed = static_cast<float>(playBattleParam_.AttackSpeed) * attackSpeedFactor();
  if (role_.isPlayer && group == 0) battle().playSound(Battle::Sound::Swing);
  play(name, false, name.starts_with("attack") ? speed : 1);
}

// Movement and direction

void Character::move() {
  if (State() != CreatureState::MOVE && !manualMovement_) return;
  updateDirection();
  if (hasSkillEffect(SkillEffectType::MOVE_STOP)) return;
  float speed = battle().CharacterMoveSpeed * speedFactor();
  if (battle().BattleContentsType() == BattleContentsType::HUNTING) speed *= role_.isPlayer ? 1.15f : 1.3f;
  if (manualMovement_) TargetPos.x = getCenterPos().x + (axis_ < 0 ? -10.f : 10.f);
  node().position = stepTowards(TargetPos, speed);
  if (manualMovement_) node().position.x = battle().nearestInSight(getCenterPos().x);
}

void Character::MoveByUser(bool touched, float axis) {
  axis_ = axis;
  touched = touched && battle().InBattle() && !IsDied() && !Immovable;
  // The joystick can't make the hero walk while a stun or a skill blocks him.
  if (touched && blockTime_ <= 0) ChangeState(CreatureState::MOVE);
  if (!touched && manualMovement_ && State() == CreatureState::MOVE) ChangeState(CreatureState::IDLE);
  manualMovement_ = touched;
}

void Character::updateDirection() {
  SetDirection(TargetPos.x <= getCenterPos().x ? Direction::LEFT : Direction::RIGHT);
}
void Character::SetDirection(Direction direction) {
  dir_ = direction;
  float size = std::abs(node().scale.x);
  node().scale.x = direction == Direction::RIGHT ? size : -size;
}

void Character::InitialDirectionSetting() {
  float nearest = std::numeric_limits<float>::max();
  for (const BattleUnit* unit : battle().units(GetTargetTag())) {
    float distance = (unit->getCenterPos() - getCenterPos()).length();
    if (unit->IsDied() || distance > nearest) continue;
    nearest = distance;
    TargetPos = unit->getCenterPos();
  }
  if (nearest < std::numeric_limits<float>::max()) updateDirection();
}

// Damage, healing and death

void Character::SetDamage(const Hit& hit) {
  if (IsDied()) return;
  double damage = hit.damage;
  if (double shield = skillEffect(SkillEffectType::SHIELD); shield > 0) {
    setSkillEffect(SkillEffectType::SHIELD, std::max(shield - damage, 0.));
    if (shield >= damage) return;
    damage -= shield;
  }
  playBattleParam_.Hp -= std::trunc(damage);
  TotalDamageReceived += damage;
  figure_->flinch(0.5f);  // only a little, because heroes are hit often
  if (hpSlider_ && battle().mode().heroBar) hpSlider_->ShowFor(1);
  showNumber(damage, hit.type, hit.upperCriticalNo);
  if (hit.type == DamageType::CRITICAL_DAMAGE) showCriticalEffect();
  if (hit.skillCritical) showCriticalEffect();
  if (playBattleParam_.Hp < 1) ChangeState(CreatureState::DEAD);
}

void Character::Heal(double heal) {
  if (IsDied() || playBattleParam_.Hp < 1) return;
  BattleUnit::Heal(heal);
  showNumber(heal, DamageType::HEAL);
}

void Character::CleanupAfterDeath() {
  if (hpSlider_) hpSlider_->HideImmediate();
  label_.end();
  if (!role_.isPlayer) SetTag(BattleTag::Untagged);
}

void Character::ForceKill() {
  if (IsDied()) return;
  stopRoutines();
  state_ = CreatureState::DEAD;
  ReturnToObjectPool();
}

// Returns the figure to its pool, except the player's own hero, who always stays on the field.
void Character::ReturnToObjectPool() {
  CleanupAfterDeath();
  if (role_.isTerritorySoldier) SeeAt(getCenterPos());
  if (!role_.isPlayer) ObjectPool::Instance->ReleaseObject(&node());
}
