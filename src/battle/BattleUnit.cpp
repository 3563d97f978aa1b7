#include "battle/BattleUnit.h"

#include <limits>

#include "app/DataGame.h"
#include "app/ObjectPool.h"
#include "battle/Battle.h"
#include "battle/FieldPlaces.h"
#include "battle/HpSlider.h"
#include "engine/Engine.h"
#include "player/Player.h"
#include "tables/CommonData.h"
#include "widgets/FloatingTexts.h"

UnitRef::UnitRef(BattleUnit* unit) : unit_(unit), id_(unit ? unit->InstanceId() : 0) {}
BattleUnit* UnitRef::get() const {
  BattleUnit* unit = unit_.get();
  return unit && unit->InstanceId() == id_ ? unit : nullptr;
}

Battle& BattleUnit::battle() const { return *Battle::Instance; }
Random& BattleUnit::chance() const { return Player::Instance->chance; }

void BattleUnit::beginLife() {
  static int64 lastId = 0;
  instanceId_ = lastId == std::numeric_limits<int64>::max() - 1 ? 1 : lastId + 1;
  lastId = instanceId_;
  tables_ = battle().sharedTables();
  blockTime_ = idleWaitingTime_ = 0;
  buffRemovalWait_ = debuffRemovalWait_ = 0;
  effects_ = 0;
  skillList_.clear();
  closestEnemy_ = lockedSightEnemy_ = {};
  TotalAttackDamage = TotalDamageReceived = 0;
  PassiveSkillCriticalCount = 0;
  WeaknessExposureValue = 0;
  IsTargetable = true;
  Immovable = manualMovement_ = false;
}

void BattleUnit::SetTag(BattleTag tag) {
  untagged_ = tag == BattleTag::Untagged;
  if (untagged_) return;
  myTag_ = tag;
  targetTag_ = tag == BattleTag::Monster ? BattleTag::Character : BattleTag::Monster;
}

BattleTag BattleUnit::GetTargetTagForSkill(const SkillData& skill) const {
  return skill.Target == SkillTarget::ME || skill.Target == SkillTarget::ALLY ? myTag_ : targetTag_;
}

void BattleUnit::measure(const Node& figure) {
  Vec2 scale = &figure == &node() ? node().scale : figure.scale * node().scale;
  box2DSize_ = figure.size() * Vec2{std::abs(scale.x), scale.y};
}

// When the unit disappears, for whatever reason, removes it from the fight and its bar from the screen.
void BattleUnit::hidden() {
  if (Battle::Instance) Battle::Instance->RemoveBattleUnit(myTag_, *this);
  if (hpSlider_) hpSlider_->giveBack();
  hpSlider_ = nullptr;
}

void BattleUnit::Heal(double heal) {
  if (IsDied() || playBattleParam_.Hp < 1) return;
  playBattleParam_.Hp = std::min(playBattleParam_.Hp + heal, battleParam_.Hp);
}

void BattleUnit::ApplyWorldBossTimeScale(double damage, double critical, double skillDamage,
                                         double penetration, double skillPenetration) {
  if (IsDied() || playBattleParam_.Hp < 1) return;
  playBattleParam_.Damage *= 1 + damage;
  playBattleParam_.CriticalDamage *= 1 + critical;
  playBattleParam_.SkillDamage *= 1 + skillDamage;
  playBattleParam_.Penetration *= 1 + penetration;
  playBattleParam_.SkillPenetration *= 1 + skillPenetration;
}

// Blocks and dashes, during which the unit neither walks nor makes normal attacks

void BattleUnit::SetBlock(float seconds, bool isStun) {
  blockTime_ = seconds;
  if (!IsDied()) ChangeState(CreatureState::IDLE, true);
  if (isStun) ShowSkillEffectText(SkillEffectType::STUN);
}
void BattleUnit::SetDash(float seconds) {
  blockTime_ = seconds;
  ChangeState(CreatureState::MOVE);
}

// Movement and speed

void BattleUnit::fixedStep() {
  if (blockTime_ <= 0 && idleWaitingTime_ <= 0) move();
}

float BattleUnit::speedFactor() const {
  return static_cast<float>(1 + skillEffect(SkillEffectType::MOVE_SPEED_UP)) *
         static_cast<float>(1 - skillEffect(SkillEffectType::MOVE_SPEED_DOWN));
}
float BattleUnit::attackSpeedFactor() const {
  return static_cast<float>(1 + skillEffect(SkillEffectType::ATTACK_SPEED_UP)) *
         static_cast<float>(1 - skillEffect(SkillEffectType::ATTACK_SPEED_DOWN));
}

Vec2 BattleUnit::stepTowards(Vec2 target, float speed) const {
  Vec2 from = getCenterPos(), way = target - from;
  float distance = way.length(), step = speed * static_cast<float>(Time::fixedStep);
  Vec2 to = distance <= step ? target : from + way * (step / distance);
  const Rect& area = battle().walkArea();
  to.x = std::clamp(to.x, area.x, area.x + area.w);
  to.y = battle().mode().openField ? std::clamp(to.y, area.y, area.y + area.h) : from.y;
  return to;
}

// Makes a random place on the map the unit's target, if possible at least 2.5 units away.
void BattleUnit::SetRandomTargetPos() {
  Rect area = inset(battle().walkArea(), fieldRim);
  Vec2 center = getCenterPos(), best = center;
  float farthest = 0;
  for (int draw = 0; draw < 30 && farthest < 2.5f; ++draw) {
    Vec2 direction = anyInCircle(chance());
    float length = direction.length();
    if (length < 0.01f) continue;
    auto distance = static_cast<float>(chance().range(2.5, 4.5));
    Vec2 candidate = clampTo(area, center + direction * (distance / length));
    if (float reached = (candidate - center).length(); reached > farthest) {
      farthest = reached;
      best = candidate;
    }
  }
  TargetPos = best;
  updateDirection();
}

// Numbers, texts and effects on the screen

// Shows a number for damage or healing: above an enemy's head, but at the back of units on the player's side,
// where it covers less.
void BattleUnit::showNumber(double value, DamageType type, int32 upperCriticalNo) {
  constexpr float overCrowd = 0.9f;
  const bool own = myTag_ == BattleTag::Character;
  const float back = dir_ == Direction::LEFT ? UiWidth() : -UiWidth();
  const Vec2 point = battle().onCanvas(
      getCenterPos() + (own ? Vec2{0.6f * back, 0.7f * UiHeight()} : Vec2{0, UiHeight() + overCrowd}));
  if (own && type != DamageType::HEAL) type = DamageType::HURT;
  (battle().mode().openField ? ShowDamageTextAtWorld : ShowDamageTextAtScreen)(
      value, point, type, own ? 0 : upperCriticalNo,
      own && this != battle().GetHeroBattleUnit(CreatureType::KNIGHT));
}

void BattleUnit::ShowSkillEffectText(SkillEffectType type) {
  if (!DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::SkillEffects]) return;
  TextNotify(GetText("TEXT_EFFECT_" + nameOf(type)),
             battle().onCanvas(getCenterPos() + Vec2{0, 1.1f * UiHeight()}));
}
void BattleUnit::showCriticalEffect() {
  if (myTag_ == BattleTag::Monster) battle().playSound(Battle::Sound::Critical);
  if (!DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::BattleEffects]) return;
  Lease flash = ObjectPool::Instance->GetObject("CriticalEffect", battle().Earth());
  if (!flash) return;
  // The flash is at the front of the unit, below the face, and never covers the player's hero.
  constexpr Vec2 whole{0.008f, 0.008f};  // world units for one unit of the picture
  flash->position = getCenterPos() + Box2DSize() * Vec2{dir_ == Direction::LEFT ? -0.2f : 0.2f, 0.3f};
  flash->depth = getCenterPos().y - 0.03f;
  flash->scale = whole * 0.4f;
  flash->opacity = 1;
  engine().tweens.play(scaleTo(*flash, whole, 0.12)).interval(0.2).append(fadeTo(*flash, 0, 0.3));
  flash.endAfter(0.7);
}
void BattleUnit::ShowPassiveSkillEffectText(PassiveSkillId passive) {
  if (!DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::SkillEffects]) return;
  TextNotify(GetText("TEXT_EFFECT_PASSIVE_" + nameOf(passive)),
             battle().onCanvas(getCenterPos() + Vec2{0, 1.1f * UiHeight()}));
}
