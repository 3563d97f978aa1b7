// Chooses the units that a skill affects, and applies its effects.
#include <span>

#include "battle/Battle.h"
#include "battle/SkillManager.h"
#include "tables/CommonData.h"

namespace {
constexpr double hundredth = 0.01f;  // a float on purpose: the double 0.01 would change damage slightly

// Decides how applyTo() treats an effect. Only attacks check the range and whether the unit can be
// a target.
enum class Kind { Other, Buff, Debuff, Attack };
Kind kindOf(SkillEffectType effect) {
  switch (effect) {
    case SkillEffectType::DAMAGE_UP:
    case SkillEffectType::ATTACK_SPEED_UP:
    case SkillEffectType::MOVE_SPEED_UP:
    case SkillEffectType::DEFENSE_UP:
    case SkillEffectType::VAMPIRE:
    case SkillEffectType::SKILL_DAMAGE_UP:
    case SkillEffectType::REFLECTION:
    case SkillEffectType::PASSIVE_DAMAGE_DOWN:
    case SkillEffectType::PASSIVE_DEFENSE_DOWN:
      return Kind::Buff;
    case SkillEffectType::DAMAGE_DOWN:
    case SkillEffectType::ATTACK_SPEED_DOWN:
    case SkillEffectType::CRITICAL_PROB_DOWN:
    case SkillEffectType::DEFENSE_DOWN:
    case SkillEffectType::MAGIC_HINDRANCE:
    case SkillEffectType::MOVE_STOP:
    case SkillEffectType::MOVE_SPEED_DOWN:
      return Kind::Debuff;
    case SkillEffectType::NORMAL_ATTACK:
    case SkillEffectType::DAMAGE:
    case SkillEffectType::BLACKHOLE:
      return Kind::Attack;
    // A new effect type ends up here and does nothing until applyOther() has a case for it.
    default:
      return Kind::Other;
  }
}
}  // namespace

// The main target comes first, then all others: in their order on the field, or in a random order.
void Skill::chooseTargets() {
  BattleUnit* main = target_.get();
  targetUnits_.clear();
  if (main) targetUnits_.push_back(main);
  const std::size_t first = targetUnits_.size();
  // If the main target already fills TargetCount, no others are collected. Otherwise the list may
  // become longer than TargetCount, because some units may turn out to be out of reach.
  if (static_cast<int>(first) >= data_->TargetCount) return;
  for (BattleUnit* unit : Battle::Instance->units(targetTag_)) {
    if (unit->IsDied() || unit == main) continue;
    targetUnits_.push_back(unit);
    if (data_->Target != SkillTarget::RANDOM_ENEMY) continue;
    // Swapping each new unit with a random one of the others, or with itself, shuffles the list
    // while it grows. The span starts after the main target, which therefore stays first. It is
    // made anew each time because push_back() may move the elements.
    const auto others = std::span(targetUnits_).subspan(first);
    std::swap(others.back(), Battle::Instance->chance().oneOf(others));
  }
}

void Skill::applyEffect() {
  const Battle& battle = *Battle::Instance;
  if (!battle.InBattle() || cancelled_ || !caster_ || battle.units(targetTag_).empty()) return;
  chooseTargets();
  // Applying an effect can call Remove(), for example through Immune(). This flag delays the end
  // until the loops are done.
  applying_ = true;
  int limit = data_->TargetCount;  // the highest number of units for each effect; a critical hit doubles it
  for (std::size_t effect = 0; effect < data_->EffectList.size(); ++effect) {
    // Each effect counts its units from 0: with a TargetCount of 3, two effects can each reach
    // three units.
    targetCount_ = 0;
    // The limit is read again for each unit. With a TargetCount of 1, a critical hit on the first
    // unit raises it to 2, and the loop goes on if chooseTargets() has found more units.
    for (std::size_t i = 0; i < targetUnits_.size() && targetCount_ < limit; ++i) {
      BattleUnit& unit = *targetUnits_[i];
      // A unit that can't be hit takes no place, so the next one in the list gets its chance.
      if (!applyTo(unit, effect, limit)) continue;
      ++targetCount_;
      // Each id is stored once, so that takeOff() visits a unit once even if several effects
      // reached it.
      if (std::ranges::find(affected_, unit.InstanceId()) == affected_.end())
        affected_.push_back(unit.InstanceId());
    }
  }
  applying_ = false;
}

// Applies one effect of the skill. Returns false if the unit is out of range or can't be a target.
bool Skill::applyTo(BattleUnit& unit, std::size_t index, int& limit) {
  const SkillEffectType effect = data_->EffectList[index];
  switch (kindOf(effect)) {
    case Kind::Buff:
      // Table values are percentages, and units store fractions: 20 becomes 0.2.
      unit.AttachSkillEffect(effect, value(index) * hundredth, data_->SkillType == SkillType::PASSIVE);
      if (effect == SkillEffectType::VAMPIRE) applyPassiveHitSkill(PassiveSkillId::INFLICTION, 50);
      return true;
    case Kind::Debuff:
      applyDebuff(unit, effect, value(index));
      return true;
    case Kind::Attack:
      // The range is measured from basePos(), not from the picture's current position.
      if (!unit.IsTargetable || !isInRange(basePos(), unit, data_->SkillRange)) return false;
      attack(unit, effect, limit);
      return true;
    case Kind::Other:
      applyOther(unit, effect, value(index));
      return true;
  }
  return true;
}

// The main target's immunity and resistance count for all units that the skill affects.
void Skill::applyDebuff(BattleUnit& unit, SkillEffectType effect, double value) {
  const BattleUnit* main = target_.get();
  if (!main) return;
  if (main->Type() == CreatureType::RAID_BOSS) return Immune();
  // A resistance of 0.3 becomes 30 and is compared with a draw between 0 and 100. A unit that is
  // spared this way still counts towards the limit, since applyTo() returns true.
  if (main->GetJewelAbility(AbilityType::DEBUFF_SKILL_RESIST) * 100 >
      Battle::Instance->chance().range(0, 100))
    return;
  unit.AttachSkillEffect(effect, value * hundredth, data_->SkillType == SkillType::PASSIVE);
  // stun() has the matching case, so the follow-up can start whether the stun or the
  // MAGIC_HINDRANCE comes first.
  if (effect == SkillEffectType::MAGIC_HINDRANCE && main->State() == CreatureState::STUN)
    applyPassiveHitSkill(PassiveSkillId::PARALYSIS, 70);
  if (effect == SkillEffectType::MOVE_STOP) unit.SetBlock(0.1f, false);
}

void Skill::attack(BattleUnit& unit, SkillEffectType effect, int& limit) {
  BattleUnit& caster = *caster_;
  bool critical = false;
  if (effect == SkillEffectType::NORMAL_ATTACK) {
    // The comparison depends on the order of CreatureType: types listed after KNIGHT cause HURT.
    applyDamage(unit, false, caster.Type() > CreatureType::KNIGHT ? DamageType::HURT : DamageType::DAMAGE,
                critical);
    // Calculated from TargetCount and not from the limit itself, so that a second critical hit
    // doesn't double it again. The higher limit stays for the remaining effects of this
    // application.
    if (critical) limit = data_->TargetCount * 2;
  } else if (effect == SkillEffectType::DAMAGE) {
    applyDamage(unit, true, DamageType::SKILL, critical);
    if (double share = passiveValue(caster, PassiveSkillId::MANA_FOCUS, 20); share > 0) {
      caster.changeAttackSkillCooltime(data_->GroupId, static_cast<float>(share * 0.01));
      showPassive(PassiveSkillId::MANA_FOCUS, caster, &caster);
    }
  }
}

void Skill::stun(BattleUnit& unit, double percent) {
  BattleUnit* main = target_.get();
  if (main && main->Type() == CreatureType::RAID_BOSS) return Immune();
  // At 30 percent, a draw below 30 stuns. The draw is made for each unit, while the immunity above
  // depends on the main target.
  if (percent <= Battle::Instance->chance().range(0, 100)) return;
  unit.AttachSkillEffect(SkillEffectType::STUN, percent, true);
  unit.SetBlock(data_->Duration, true);
  unit.ChangeState(CreatureState::STUN);
  if (main && main->hasSkillEffect(SkillEffectType::MAGIC_HINDRANCE))
    applyPassiveHitSkill(PassiveSkillId::PARALYSIS, 70);
}

void Skill::applyOther(BattleUnit& unit, SkillEffectType effect, double value) {
  BattleUnit& caster = *caster_;
  SkillManager& manager = *SkillManager::Instance;
  // This damage skips applyDamage(): no defence, critical hit or reflection is worked out here,
  // and it isn't added to TotalAttackDamage. FIXED_DAMAGE is reported as BLOOD_CURSE too.
  auto hit = [&](double damage) {
    if (!unit.IsDied())
      unit.SetDamage({&caster, damage, DamageType::SKILL, caster.Type(), 0, SkillEffectType::BLOOD_CURSE});
  };
  switch (effect) {
    case SkillEffectType::SKILL_PROB_UP:
      return unit.AttachSkillEffect(effect, value);
    case SkillEffectType::STUN:
      return stun(unit, value);
    case SkillEffectType::ATTACH_TARGET_EFFECT:
      return attachTargetEffect(unit);
    case SkillEffectType::FIXED_DAMAGE:
      return hit(value);
    case SkillEffectType::BLOOD_CURSE:
      // A percentage of the unit's full health: a value of 5 takes 100 from a unit with 2000.
      return hit(unit.BattleParam().Hp * value * hundredth);
    case SkillEffectType::SKILL_COOLTIME_REDUCTION:
      return caster.changeTotalSkillCooltime(static_cast<float>(value * hundredth));
    case SkillEffectType::HEAL:
      // The value is an amount, not a percentage, and grows with the caster's SkillDamage: 200
      // with 0.5 heals 300.
      if (!Battle::Instance->LeagueTimeout && !unit.IsDied())
        unit.Heal(value * (1 + std::max(caster.PlayBattleParam().SkillDamage, 0.)));
      return;
    case SkillEffectType::BUFF_REMOVAL:
      // Removal works on a side, not on `unit`: buffs are taken from the side that the skill
      // affects, debuffs from the caster's own side.
      return manager.RemoveBuff(targetTag_, static_cast<float>(value), SkillEffectType::BUFF_TYPE_START,
                                SkillEffectType::BUFF_TYPE_END);
    case SkillEffectType::DEBUFF_REMOVAL:
      return manager.RemoveBuff(casterTag_, static_cast<float>(value), SkillEffectType::DEBUFF_TYPE_START,
                                SkillEffectType::DEBUFF_TYPE_END);
    case SkillEffectType::SHIELD:
      if (!unit.IsDied()) unit.AttachSkillEffect(effect, unit.BattleParam().Hp * value * hundredth);
      return;
    default:
      return;
  }
}

void Skill::Immune() {
  // The text appears on the main target, even if the effect was meant for another unit. Remove()
  // ends the whole skill, including its remaining time.
  if (target_) target_->ShowSkillEffectText(SkillEffectType::IMMUNE);
  Remove();
}

// Hits the units that the skill touches, but at most TargetCount of them. Only the horizontal distance
// counts, not the height.
void Skill::checkCollision() {
  Battle& battle = *Battle::Instance;
  // targetCount_ isn't reset here, so hits from earlier steps count towards TargetCount as well.
  if (cancelled_ || !caster_ || !object_ || targetCount_ >= data_->TargetCount) return;
  Vec2 place = data_->TargetAttach ? basePos() : object_->position;
  for (SkillEffectType effect : data_->EffectList) {
    if (effect != SkillEffectType::NORMAL_ATTACK && effect != SkillEffectType::DAMAGE) continue;
    targetUnits_ = battle.units(targetTag_);  // a copy, in case a hit changes the original
    for (BattleUnit* unit : targetUnits_) {
      // collided_ lasts for the whole skill, so a unit that is touched for many steps is hit once.
      // This also holds between effects: a unit hit by the first one is skipped by the next.
      if (unit->IsDied() || !unit->IsTargetable || !isInRange(place, *unit, 0) ||
          std::ranges::find(collided_, unit->InstanceId()) != collided_.end())
        continue;
      bool critical = false, isSkill = effect == SkillEffectType::DAMAGE;
      applyDamage(*unit, isSkill, isSkill ? DamageType::SKILL : DamageType::DAMAGE, critical);
      collided_.push_back(unit->InstanceId());
      if (++targetCount_ >= data_->TargetCount) return finish(0);
    }
  }
}

// Follow-up skills: rows without a creature, which other skills name in HitSkillId.

void Skill::attachTargetEffect(BattleUnit& unit) {
  const SkillData* row = tables_->GetSkillData(SkillType::ACTIVE, CreatureType::NONE, data_->HitSkillId);
  SkillInfo* info = caster_->findSkill(data_->GroupId);
  if (data_->HitSkillId < 1 || !row || !info) return;
  int64 id = SkillManager::Instance->CreateSkill({row, level_, number_, caster_.get(), &unit, targetTag_});
  // The entry is looked up again after CreateSkill() instead of using the pointer from before the
  // call.
  if ((info = caster_->findSkill(data_->GroupId))) info->hitSkillInstanceId = id;
}

void Skill::applyPassiveHitSkill(PassiveSkillId passive, int percent) {
  BattleUnit& caster = *caster_;
  if (!caster.isEquippedSkill(SkillType::PASSIVE, static_cast<int32>(passive)) || !draw(percent)) return;
  // The passive skill's row names the follow-up in HitSkillId, and that row is cast at the level
  // of the player's own passive skill.
  const SkillData* of =
      tables_->GetSkillData(SkillType::PASSIVE, CreatureType::KNIGHT, static_cast<int32>(passive));
  const SkillData* row =
      of ? tables_->GetSkillData(SkillType::ACTIVE, CreatureType::NONE, of->HitSkillId) : nullptr;
  if (!row) return;
  BattleTag tag = caster.GetTargetTagForSkill(*row);
  const auto& units = Battle::Instance->units(tag);
  // The follow-up goes to the first living unit of the side that its row asks for, which need not
  // be the unit that was just hit. If none is alive, nothing is cast.
  auto target = std::ranges::find_if(units, [](const BattleUnit* unit) { return !unit->IsDied(); });
  if (target == units.end()) return;
  SkillManager::Instance->CreateSkill({row, passiveLevel(passive), number_, &caster, *target, tag});
}
