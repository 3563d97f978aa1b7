/*
 * Sets up an enemy from the tables, moves and animates it, and returns it to the pool when it
 * dies. Init() must come first, since it finds the creature and stage rows that the other methods
 * read. After that, frame() counts down the timers for attacks, blocks and idling, and
 * ChangeState() starts the animation of a new state. Death goes through ChangeState() too, which
 * starts the routine that releases the object. Objects are reused, so Init() must reset what an
 * earlier life left behind.
 */
#include "battle/Enemy.h"

#include "app/ObjectPool.h"
#include "battle/Battle.h"
#include "battle/HpSlider.h"
#include "battle/MonsterSpawner.h"
#include "battle/Skill.h"
#include "engine/Engine.h"
#include "engine/motion/Figure.h"
#include "tables/CommonData.h"

void Enemy::created() { figure_ = node().get<Figure>(); }

void Enemy::Init(CreatureType type, int32 monsterId, int32 stageNo, bool isBoss, int monsterIndex) {
  beginLife();
  SetTag(BattleTag::Monster);
  type_ = type;
  creatureId_ = monsterId;
  isBoss_ = isBoss;
  monsterIndex_ = monsterIndex;
  bossKillCount_ = 0;
  dir_ = Direction::LEFT;  // most figures are drawn looking to the left
  measure(node());

  creature_ = tables_->GetCreature(monsterId);
  takeStage(stageNo);
  // Bosses, and kinds with an ability of 0, keep the stage's stats. An ability of 2 doubles hit
  // points and both defenses but leaves the damage as it is, because damage only gets half the
  // factor.
  if (double ability = isBoss ? 0 : battle().spawner().abilityOf(monsterIndex); ability > 0) {
    battleParam_.Damage *= ability * 0.5;
    battleParam_.Hp *= ability;
    battleParam_.Defense *= ability;
    battleParam_.SkillDefense *= ability;
  }
  playBattleParam_.Hp = 0;  // this object may be reused: forget the damage of its last fight
  if (contents_->ContentsType == ContentsType::RAID) updateRaidBossBattleParameter();
  playBattleParam_ = battleParam_;

  if (!isBoss && !hpSlider_) hpSlider_ = HpSlider::takeFor(*this, "Battle/Slider_HealthBar_Enemy");
  if (type == CreatureType::MONSTER || type == CreatureType::FIELD_BOSS || type == CreatureType::RAID_BOSS)
    idleWaitingTime_ = 1;
  initSkill(0);
  node().opacity = 1;
  afterInit();
  // Forced, because mayChange() refuses a change to the current state, and then the idle animation
  // wouldn't start.
  ChangeState(CreatureState::IDLE, true);
}

// Overwrites all stats, so factors for the kind of monster or the raid phase must be applied
// afterwards. `creature_` must be set before.
void Enemy::takeStage(int32 stageNo) {
  contents_ = &tables_->GetBattleContentsData(stageNo);
  battleParam_ = contents_->BattleParam;
  battleParam_.AttackSpeed = creature_->BattleParameter.AttackSpeed;
  battleParam_.MoveSpeed = creature_->BattleParameter.MoveSpeed;
}

void Enemy::frame() {
  if (!battle().InBattle() || type_ == CreatureType::NONE || IsDied()) return;
  float seconds = delta();
  stepSkillClocks();
  if (hpSlider_) hpSlider_->UpdateUi(1.1f);
  // Subtracts only while time is left, so this happens once, in the frame where the timer runs
  // out. If a hit has already ended the attack, the state is left alone.
  if (attackTime_ > 0 && (attackTime_ -= seconds) <= 0 && State() == CreatureState::ATTACK) {
    ChangeState(CreatureState::IDLE);
    // If the hero doesn't walk in this fight, the enemy comes closer after each attack. Otherwise the hero
    // might not reach it.
    if (battle().mode().heroStands) ChangeState(CreatureState::MOVE);
  }
  // A blocked enemy doesn't act, and its idle wait stands still, but the timers above go on.
  if (blockTime_ > 0) {
    blockTime_ = std::max(blockTime_ - seconds, 0.f);
    return;
  }
  if (idleWaitingTime_ > 0 && (idleWaitingTime_ -= seconds) <= 0) ChangeState(CreatureState::MOVE);
  behavior();
}

void Enemy::move() {
  if (State() != CreatureState::MOVE && !manualMovement_) return;
  if (hasSkillEffect(SkillEffectType::MOVE_STOP)) return;
  Vec2 way = TargetPos - getCenterPos();
  if (!battle().mode().openField) way.y = 0;  // enemies move up and down only on open fields
  // A field monster that has almost arrived chooses a new place and rests for 1.5 to 2 seconds.
  // Then frame() sends it walking again.
  if (type_ == CreatureType::MONSTER && way.length() < 0.3f) {
    SetRandomTargetPos();
    idleWaitingTime_ = static_cast<float>(chance().range(1.5, 2.));
    return ChangeState(CreatureState::IDLE);
  }
  node().position =
      stepTowards(TargetPos, static_cast<float>(creature_->BattleParameter.MoveSpeed) * speedFactor());
}

void Enemy::updateDirection() { face(TargetPos.x <= getCenterPos().x ? Direction::LEFT : Direction::RIGHT); }

// For a figure drawn looking to the left, LEFT gives a positive scale and RIGHT a negative one.
// Starting from the absolute size, a repeated call doesn't flip the figure back.
void Enemy::face(Direction direction) {
  dir_ = direction;
  float size = std::abs(node().scale.x);
  node().scale.x = direction == artLooks() ? size : -size;
}

// Animation

void Enemy::PlayAttackAnim(int32 group, int32 skillId) {
  if (type_ < CreatureType::MONSTER || type_ > CreatureType::LANCER) return;
  if (const SkillData* skill = findSkillRow(group, skillId)) SetAnimation(skill->AnimationName, false);
}

void Enemy::SetAnimation(std::string_view name, bool loop) {
  auto speed = static_cast<float>(playBattleParam_.AttackSpeed);
  if (name == "attack1" || name == "attack2") speed *= attackSpeedFactor();
  changeAnimation(name, speed, loop);
}

// The state must be ATTACK before the animation starts, or the attack timer isn't set.
void Enemy::changeAnimation(std::string_view name, float speed, bool loop) {
  if (!figure_) return;
  figure_->skeleton().play(name, loop, speed);
  if (State() == CreatureState::ATTACK) attackTime_ = figure_->skeleton().seconds(name) * speed;
}

// Changes of state, death and effects

bool Enemy::mayChange(CreatureState state, bool forceState) const {
  // Even a forced change doesn't make an immovable enemy walk. A dead one changes its state only
  // by force.
  if (state == CreatureState::MOVE && Immovable) return false;
  return forceState || (!IsDied() && state != State());
}

void Enemy::ChangeState(CreatureState state, bool forceState) {
  if (!mayChange(state, forceState)) return;
  state_ = state;
  switch (state) {
    case CreatureState::MOVE:
      return SetAnimation("move", true);
    case CreatureState::IDLE:
      return SetAnimation("idle", true);
    case CreatureState::APPEAR:
      return SetAnimation("appear", true);
    case CreatureState::DEAD:
      SetTag(BattleTag::Untagged);
      if (hpSlider_) hpSlider_->HideImmediate();
      // Where enemies don't fall, it is left standing, without fading or a reward.
      if (!battle().mode().enemiesFall) return SetAnimation("idle", true);
      changeAnimation("die", 1, false);
      playEffect("Effect/eff_blood_boom", 2);
      die(isBoss_ ? bossFallSeconds : 0.5f);
      return GiveReward();
    default:
      return;
  }
}

// A boss stays fully visible until the time is over. Others fade: with a duration of 0.5, a frame
// of 0.05 seconds takes away 0.1 of the opacity. Init() restores it.
Routine Enemy::fadeOut(float duration) {
  if (isBoss_) {
    co_await seconds(duration);
  } else {
    while (node().opacity > 0) {
      node().opacity = std::max(node().opacity - delta() / duration, 0.f);
      co_await nextFrame();
    }
  }
  ReturnToObjectPool();
}

void Enemy::ReturnToObjectPool() { ObjectPool::Instance->ReleaseObject(&node()); }

// Sets the state directly, because ChangeState() would start the fall and give the reward.
void Enemy::ForceKill() {
  if (IsDied()) return;
  SetTag(BattleTag::Untagged);
  state_ = CreatureState::DEAD;
  ReturnToObjectPool();
}

void Enemy::SpawnEffect() { playEffect("Effect/Vorn_m_spawn", 1); }

void Enemy::playEffect(const char* address, double time) {
  // The effect hangs on the enemy's parent, so it doesn't fade with the enemy.
  Lease effect = ObjectPool::Instance->GetObject(address, *node().parent());
  if (!effect) return;
  effect->position = getCenterPos() + Vec2{0, UiHeight() / 2};
  effect->depth = node().depth - 0.01f;
  ::playEffect(effect, 0);
  effect.endAfter(time);
}
