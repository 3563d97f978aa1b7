// How units cast skills, and the effects that skills have on them.
#include <bit>

#include "battle/Battle.h"
#include "battle/FieldPlaces.h"
#include "battle/SkillManager.h"
#include "tables/CommonData.h"

namespace {
constexpr float hundredth = 0.01f;
constexpr float removalWait = 0.1f;
bool isNormalAttack(const SkillData& skill) { return firstEffect(skill) == SkillEffectType::NORMAL_ATTACK; }
bool isForOwnSide(const SkillData& skill) {
  return skill.Target == SkillTarget::ME || skill.Target == SkillTarget::ALLY;
}

// Returns a random target and adds it to `drawn`. It is one that hasn't been drawn yet, unless 100 draws find
// none.
BattleUnit* drawTarget(const std::vector<BattleUnit*>& targets, std::vector<BattleUnit*>& drawn,
                       Random& chance) {
  BattleUnit* target = nullptr;
  for (int draw = 0; draw < 100; ++draw) {
    target = targets[static_cast<std::size_t>(chance.range(0, static_cast<int32>(targets.size())))];
    if (std::ranges::find(drawn, target) == drawn.end()) break;
  }
  drawn.push_back(target);
  return target;
}
}  // namespace

void BattleUnit::initSkill(int32 group) {
  if (group != 0) return;
  skillList_.clear();
  for (const SkillData& row : tables_->GetSkillDatas(SkillType::ACTIVE, type_)) {
    if (creatureId_ < row.CreatureStartId || creatureId_ > row.CreatureEndId) continue;
    addSkill({.skillData = &row, .passedTime = row.Cooltime});
  }
  skillUpdate_ = true;
}

void BattleUnit::addSkill(SkillInfo skill) {
  int32 group = skill.skillData->GroupId;
  auto found = std::ranges::find(skillList_, group, &SkillGroup::id);
  if (found == skillList_.end()) found = skillList_.insert(found, {group, {}});
  found->skills.push_back(skill);
}

SkillInfo* BattleUnit::findSkill(int32 group) {
  auto found = std::ranges::find(skillList_, group, &SkillGroup::id);
  return found == skillList_.end() ? nullptr : &found->skills.front();
}
const SkillInfo* BattleUnit::GetSkillInfo(int32 group) const {
  return const_cast<BattleUnit*>(this)->findSkill(group);
}

const SkillData* BattleUnit::findSkillRow(int32 group, int32 id) const {
  for (const SkillGroup& each : skillList_)
    for (const SkillInfo& skill : each.skills)
      if (each.id == group && skill.skillData->Id == id) return skill.skillData;
  return nullptr;
}

// A cool-down stands still while the cast or its follow-up skill is active.
void BattleUnit::stepSkillClocks() {
  const SkillManager& manager = *SkillManager::Instance;
  float seconds = delta();
  for (SkillGroup& group : skillList_)
    for (SkillInfo& skill : group.skills) {
      if (skill.activated) {
        skill.activationTime += seconds;
        if (skill.skillInstanceId <= 0 || manager.DoesSkillExist(skill.skillInstanceId)) continue;
        skill.skillInstanceId = 0;
        skill.activated = false;
      } else if (skill.hitSkillInstanceId > 0) {
        skill.activationTime += seconds;
        if (!manager.DoesSkillExist(skill.hitSkillInstanceId)) skill.hitSkillInstanceId = 0;
      } else {
        skill.passedTime += seconds;
      }
    }
}

void BattleUnit::changeTotalSkillCooltime(float share) {
  for (SkillGroup& group : skillList_)
    for (SkillInfo& skill : group.skills) skill.passedTime += skill.skillData->Cooltime * share;
}
void BattleUnit::changeAttackSkillCooltime(int32 id, float share) {
  for (SkillGroup& group : skillList_)
    if (group.id == id)
      for (SkillInfo& skill : group.skills)
        skill.passedTime += (1 - GetSkillIntegrationLevelAbility()) * skill.skillData->Cooltime * share;
}

// Casting. A cast may change the list of skills, because a kill can give the player new ones. So don't use a
// reference to an entry after a cast.

void BattleUnit::checkAvailableSkill() {
  for (std::size_t i = 0; i < skillList_.size(); ++i) {
    bool ready = std::ranges::all_of(
        skillList_[i].skills, [this](const SkillInfo& skill) { return checkSkillActivation(skill, false); });
    if (!ready) continue;
    const std::vector<SkillInfo>& skills = skillList_[i].skills;
    if (!isNormalAttack(*skills[0].skillData)) {
      if (CurrentSkillForTest > 0 && CurrentSkillForTest != skillList_[i].id) continue;
      if (getAttackTargets(*skills[0].skillData, 0)) createSkill(skills[0]);
      continue;
    }
    if (blockTime_ > 0) continue;
    if (getAttackTargets(*skills[0].skillData, 0))
      createSkill(skills[static_cast<std::size_t>(chance().range(0, static_cast<int32>(skills.size())))]);
    else
      checkMove();
  }
}

bool BattleUnit::UseSkill(int32 group) {
  if (!battle().InBattle() || IsDied()) return false;
  const SkillInfo* skill = GetSkillInfo(group);
  if (!skill || !checkSkillActivation(*skill, true)) return false;
  if (!getLivingTargets(GetTargetTagForSkill(*skill->skillData))) return false;
  if (!getAttackTargets(*skill->skillData, 5)) return false;
  createSkill(*skill);
  return true;
}

bool BattleUnit::checkSkillActivation(const SkillInfo& skill, bool manual) {
  const SkillData& row = *skill.skillData;
  if (row.GroupId != 0 && type_ == CreatureType::KNIGHT) {
    if (firstEffect(row) != SkillEffectType::DAMAGE && !isEquippedSkill(SkillType::ACTIVE, row.GroupId))
      return false;
    if (!checkSkillAuto(manual)) return false;
    if (!manual && (!isSkillSlotEnabled(SkillType::ACTIVE, row.GroupId) || !isWorthCasting(skill)))
      return false;
  }
  if (skill.passedTime < cooltimeOf(row)) return false;
  return row.Prob + skillEffect(SkillEffectType::SKILL_PROB_UP) > anyBetween(0, 100, chance());
}

float BattleUnit::cooltimeOf(const SkillData& skill) const {
  if (skill.GroupId != 0) return skill.Cooltime;
  return skill.Cooltime / (static_cast<float>(playBattleParam_.AttackSpeed) * attackSpeedFactor());
}

// Whether this is a good moment to heal, or to remove buffs or debuffs, which must have been active for a
// moment. Other skills are always worth casting.
bool BattleUnit::isWorthCasting(const SkillInfo& skill) {
  bool nothingToRemove = false;
  const SkillData& row = *skill.skillData;
  for (std::size_t i = 0; i < row.EffectList.size(); ++i) {
    SkillEffectType effect = row.EffectList[i];
    bool ofBuffs = effect == SkillEffectType::BUFF_REMOVAL;
    if (effect == SkillEffectType::HEAL) {
      const BattleUnit* first = battle().GetBattleUnit(myTag_, 0);
      if (!first || first->IsDied()) return false;
      double full = first->battleParam_.Hp, missing = full - first->playBattleParam_.Hp;
      return missing > 0.5 * full || missing > skillValue(row, i, skill.level) * hundredth * full * 0.8;
    }
    if (!ofBuffs && effect != SkillEffectType::DEBUFF_REMOVAL) continue;
    const BattleUnit* first = battle().GetBattleUnit(ofBuffs ? targetTag_ : myTag_, 0);
    bool something =
        first && !first->IsDied() &&
        (ofBuffs ? first->countSkillEffects(SkillEffectType::BUFF_TYPE_START, SkillEffectType::BUFF_TYPE_END)
                 : first->countSkillEffects(SkillEffectType::DEBUFF_TYPE_START,
                                            SkillEffectType::DEBUFF_TYPE_END));
    if (something) return hasWaited(ofBuffs || nothingToRemove ? buffRemovalWait_ : debuffRemovalWait_);
    nothingToRemove = true;
  }
  return !nothingToRemove;
}

bool BattleUnit::hasWaited(float& wait) {
  if (wait <= 0) {
    wait = removalWait;
    return false;
  }
  wait = std::max(wait - delta(), 0.f);
  return wait == 0;
}

void BattleUnit::createSkill(SkillInfo skill) {
  const SkillData& row = *skill.skillData;
  const std::shared_ptr<const CommonData> rows = tables_;  // keeps `row` in memory
  const std::vector<BattleUnit*> targets = targetUnits_;
  std::vector<BattleUnit*> drawn;
  bool made = false;
  for (int i = 0; i < row.SpawnCount && i < static_cast<int>(targets.size()); ++i) {
    BattleUnit* target = targets[static_cast<std::size_t>(i)];
    if (isForOwnSide(row))
      target = this;
    else if (row.Target == SkillTarget::RANDOM_ENEMY)
      target = drawTarget(targets, drawn, chance());
    if (target->IsDied()) continue;
    if (castOn(*target, skill, i)) made = true;
    if (row.ConcurrentType == SkillConcurrentType::SINGLE) break;
  }
  if (made) restartCooltime(row);
}

// Casts the skill for the `spawn`th time. Returns whether the skill then exists.
bool BattleUnit::castOn(BattleUnit& target, const SkillInfo& skill, int spawn) {
  const SkillData& row = *skill.skillData;
  const bool cancelled = !isNormalAttack(row) && hasSkillEffect(SkillEffectType::MAGIC_HINDRANCE) &&
                         skillEffect(SkillEffectType::MAGIC_HINDRANCE) > anyBetween(0, 1, chance());
  if (cancelled) {
    ChangeState(CreatureState::IDLE);
  } else {
    if (row.GroupId == 0) ChangeState(CreatureState::ATTACK);
    if (row.GroupId == 0 || !row.AnimationName.empty()) PlayAttackAnim(row.GroupId, row.Id);
  }
  const int64 id = SkillManager::Instance->CreateSkill(
      {&row, skill.level, spawn, this, &target, GetTargetTagForSkill(row), cancelled});
  if (id < 1) return false;
  if (SkillInfo* cast = findSkill(row)) {
    cast->skillInstanceId = id;
    cast->activated = true;
    cast->activationTime = 0;
  }
  if (!isForOwnSide(row)) {
    TargetPos = target.getCenterPos();
    updateDirection();
  }
  return true;
}

void BattleUnit::restartCooltime(const SkillData& row) {
  float saved = 0;  // how much shorter the cool-down is, as a fraction
  if (row.CreatureType == CreatureType::KNIGHT && row.GroupId != 0)
    saved = GetSkillIntegrationLevelAbility() +
            static_cast<float>(GetJewelAbility(AbilityType::SKILL_COOLTIME_REDUCTION));
  SkillInfo* cast = findSkill(row);
  if (!cast) return;
  // An attack begins with a frame, so it is up to a frame late. The next one makes up for it: otherwise a few
  // percent more attack speed would change nothing. Longer delays, such as a walk, are lost.
  float late = 0;
  if (row.GroupId == 0) {
    const auto& attacks = std::ranges::find(skillList_, 0, &SkillGroup::id)->skills;
    late = std::ranges::min(attacks, {}, &SkillInfo::passedTime).passedTime - cooltimeOf(row);
  }
  cast->passedTime = saved * row.Cooltime + (late > 0 && late < delta() ? late : 0);
}

SkillInfo* BattleUnit::findSkill(const SkillData& row) {
  for (SkillGroup& group : skillList_)
    for (SkillInfo& skill : group.skills)
      if (skill.skillData == &row) return &skill;
  return nullptr;
}

// Effects

void BattleUnit::AttachSkillEffect(SkillEffectType type, double value, bool withText) {
  DetachSkillEffect(type);
  effects_ |= uint64(1) << int(type);
  values_[std::size_t(type)] = value;
  if (withText) ShowSkillEffectText(type);
}
void BattleUnit::DetachSkillEffect(SkillEffectType type) {
  if (type == SkillEffectType::STUN) blockTime_ = 0;
  expireSkillEffect(type);
}
int BattleUnit::countSkillEffects(SkillEffectType start, SkillEffectType end) const {
  uint64 between = (uint64(1) << int(end)) - (uint64(2) << int(start));
  return std::popcount(effects_ & between);
}
