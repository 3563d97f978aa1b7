/*
 * Runs a cast skill from its start to its end. Init() takes over the cast, places the picture and
 * works out the times. Each step() then moves the skill, checks collisions and lets the action
 * type decide when the effect is applied. finish() clears live_, after which step() only counts
 * down the caster's wait until isOver() becomes true.
 */
#include "battle/Skill.h"

#include "app/SoundManager.h"
#include "battle/AttachedEffect.h"
#include "battle/Battle.h"
#include "battle/SkillManager.h"
#include "tables/CommonData.h"

void Skill::Init(const Cast& cast, int64 instanceId, Lease object) {
  tables_ = Battle::Instance->sharedTables();
  data_ = cast.data;
  instanceId_ = instanceId;
  level_ = cast.level, number_ = cast.number;
  caster_ = cast.caster, target_ = cast.target;
  casterTag_ = cast.caster->MyTag(), targetTag_ = cast.targetTag;
  cancelled_ = cast.cancelled;
  applying_ = over_ = false;
  passedTime_ = intervalTime_ = casterWaits_ = 0;
  execCount_ = targetCount_ = 0;
  affected_.clear();
  collided_.clear();
  object_ = std::move(object);
  if (data_->TargetAttach) object_.endWhenHidden();  // a dead target's figure is used for the next unit
  boxSize_ = object_->size();
  mirror_ = cast.caster->Dir() == Direction::RIGHT ? -1.f : 1.f;
  place();
  float seen = playEffect(object_, 0);
  if (cancelled_) object_->opacity = 0;

  // A faster caster hits sooner: a HitTime of 0.5 at an AttackSpeed of 2 gives 0.25. Group 0 is
  // scaled again by the speed effects, so an ATTACK_SPEED_UP of 0.2 turns 0.25 into 0.2.
  hitTime_ = data_->HitTime;
  if (hitTime_ > 0) hitTime_ /= static_cast<float>(cast.caster->BattleParam().AttackSpeed);
  if (data_->GroupId == 0)
    hitTime_ = std::max(
        0.f, hitTime_ * static_cast<float>(1 - cast.caster->skillEffect(SkillEffectType::ATTACK_SPEED_UP)) *
                 static_cast<float>(1 + cast.caster->skillEffect(SkillEffectType::ATTACK_SPEED_DOWN)));
  delay_ = 0;
  // The picture stays for what is left after the hit: an effect of 1.2 seconds with a HitTime of
  // 0.5 leaves 0.7. If nothing is left, half of Cooltime is used.
  if (data_->ActionType == SkillActionType::INSTANT) {
    delay_ = (data_->CollisionCheck ? data_->Duration : seen) - std::max(data_->HitTime, 0.f);
    if (delay_ <= 0) delay_ = data_->Cooltime * 0.5f;
  } else if (data_->ActionType == SkillActionType::DOT ||
             data_->ActionType == SkillActionType::SUPER_ACCELERATION) {
    // Makes the first interval end in the first step, so that the skill has an effect at once.
    intervalTime_ = passedTime_ = delay_ =
        data_->Duration / static_cast<float>(std::max(data_->ExecCount, 1));
  }
  setOff();
  if (!data_->CollisionCheck && isBuff()) applyEffect();
  if (casterTag_ == BattleTag::Character) SoundManager::Instance->PlaySFX(data_->SoundAlias, hitTime_);
  if (data_->CreatureType == CreatureType::RAID_BOSS && data_->Id == 1)
    AttachedEffect::SetEffectActive(cast.caster->node(), "Skill/eff_Dragon_FireBreath", true);
  // Set last: if applyEffect() above leads to Remove(), the skill isn't live yet, so only over_ is
  // set and the first step ends it.
  live_ = true;
}

void Skill::step(float seconds) {
  if (!live_) {
    casterWaits_ -= seconds;
    return;
  }
  if (over_) return Remove();
  move(seconds);
  if (Battle::Instance->units(targetTag_).empty())
    return finish(isBuff() || data_->ActionType == SkillActionType::DOT ? 0.1f : delay_);
  if (data_->CollisionCheck) checkCollision();
  // A collision that reaches TargetCount has already called finish(0). Going on could finish the
  // skill again with another delay.
  if (!live_) return;

  switch (data_->ActionType) {
    case SkillActionType::INSTANT:
      passedTime_ += seconds;
      if (passedTime_ < hitTime_) return;
      if (!data_->CollisionCheck) applyEffect();
      return finish(delay_);
    case SkillActionType::DOT:
    case SkillActionType::SUPER_ACCELERATION:
      return stepInterval(seconds);
    case SkillActionType::BUFF:
    case SkillActionType::DEBUFF:
      passedTime_ += seconds;
      if (passedTime_ < data_->Duration) return;
      // finish() doesn't detach effects, so this must happen here.
      takeOff();
      return finish(delay_);
    case SkillActionType::THROW:
      passedTime_ += seconds;
      if (!data_->CollisionCheck && hitTime_ > 0 && passedTime_ >= hitTime_) {
        applyEffect();
        // Marks the hit as done, so that later steps don't repeat it.
        hitTime_ = 0;
      }
      if (passedTime_ >= data_->Duration + (data_->CollisionCheck ? data_->HitTime : 0)) finish(delay_);
      return;
    case SkillActionType::PASSIVE:
      return;  // passive skills last until they are removed
  }
}

// With a Duration of 3 and an ExecCount of 3, the effect is applied in the first step and then
// about 1 and 2 seconds later. The interval after that finds execCount_ at 3 and ends the skill.
void Skill::stepInterval(float seconds) {
  passedTime_ += seconds;
  if (passedTime_ < intervalTime_) return;
  passedTime_ = 0;
  bool first = execCount_ == 0;
  // Before the first hit affected_ is empty, and all_of() is true for an empty list, so the main
  // target is checked instead.
  bool alone = first ? !target_ || target_->IsDied() : allTargetsDead();
  if (alone || execCount_ >= data_->ExecCount) return finish(delay_);
  ++execCount_;
  if (!first && data_->ResetAnimation && !cancelled_ && object_) playEffect(object_, 0);
  applyEffect();
}

bool Skill::allTargetsDead() const {
  return std::ranges::all_of(affected_, [this](int64 id) {
    const BattleUnit* unit = registered(id);
    return !unit || unit->IsDied();
  });
}

BattleUnit* Skill::registered(int64 instanceId) const {
  return Battle::Instance->GetBattleUnitByInstanceId(targetTag_, instanceId);
}

void Skill::takeOff() {
  for (int64 id : affected_)
    if (BattleUnit* unit = registered(id))
      for (SkillEffectType effect : data_->EffectList)
        if (effect != SkillEffectType::NONE) unit->DetachSkillEffect(effect);
}

void Skill::Remove() {
  // While applyEffect() is still going through its units, the end is only noted in over_, and the
  // next step carries it out.
  if (!live_ || applying_) {
    over_ = true;
    return;
  }
  if (isBuff()) takeOff();
  finish(0);
}

void Skill::finish(float delay) {
  live_ = false;
  // The cool-down of a normal attack only starts when its picture has almost disappeared.
  casterWaits_ = firstEffect(*data_) == SkillEffectType::NORMAL_ATTACK ? 0.9f * delay : 0;
  object_.endAfter(delay);
}

bool Skill::draw(int percent) const {
  return Battle::Instance->chance().range(0, 100) < percent || passiveTest;
}
