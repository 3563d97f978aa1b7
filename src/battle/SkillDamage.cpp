// Calculates damage: the attacker's stats, chance and passive skills, effects on both units, and the defence.
#include "battle/Battle.h"
#include "battle/Skill.h"
#include "player/Player.h"
#include "records/PropertyStorage.h"
#include "tables/CommonData.h"

// The order matters: base damage, critical hit, effects on the units, then defence. Only normal
// attacks can become critical here, which also changes `type` for the calls further down. The
// method uses caster_ without a check, so callers must test it first, as applyEffect() and
// checkCollision() do.
void Skill::applyDamage(BattleUnit& target, bool isSkill, DamageType type, bool& critical) {
  BattleUnit& caster = *caster_;
  if (isSkill && target.CheckSkillInvalidation()) return;
  double damage =
      isSkill ? GetSkillBaseDamage() : ApplyCriticalModifiers(GetNormalBaseDamage(), target, type, critical);
  damage = ApplyDefense(ApplyEffectModifiers(damage, target), target, isSkill);
  caster.TotalAttackDamage += damage;
  target.SetDamage({&caster, damage, type, caster.Type(), 0, SkillEffectType::NONE, critical});
  if (critical) {
    ApplySuperCritical(target, type);
    // ApplyDefense() has already run for this hit, so the stored value helps the caster's next
    // hit. It is kept in the unit because that hit may come from another skill. A share of 20 is
    // stored as 0.2.
    if (double share = passiveValue(caster, PassiveSkillId::WEAKNESS_EXPOSURE, 40); share > 0)
      caster.WeaknessExposureValue = share * 0.01;
  }
  ApplyPostDamageEffects(damage, target, type, critical);
  targetHitEffect(target, data_->HitTemplateName);
  constexpr int32 worldBoss = 3001;
  if (caster.CreatureId() == worldBoss)
    SpawnWorldHitEffectsAround(caster, data_->HitWorldTemplateName, 3, 1.5f, 0.3f);
}

// Passive skills. Their strength always comes from the player's own skill, even if an opponent uses them.
// Whether one has an effect depends on the fighter's deck.

int passiveLevel(PassiveSkillId passive) {
  auto owned = Player::Instance->Storage().GetSkill(SkillType::PASSIVE, CreatureType::KNIGHT,
                                                    static_cast<int32>(passive));
  return owned ? owned->Level : 0;
}

// Returns 0 if the passive skill isn't equipped or the draw fails, so callers only need to test
// for a positive value. At 100 percent there is no draw. Below that, each call draws again, so a
// caller must keep the result instead of asking twice.
double Skill::passiveValue(const BattleUnit& unit, PassiveSkillId passive, int percent) const {
  auto group = static_cast<int32>(passive);
  if (!unit.isEquippedSkill(SkillType::PASSIVE, group) || (percent < 100 && !draw(percent))) return 0;
  return Player::Instance->GetPassiveSkillValue(group);
}

// The text appears on the unit that has the passive skill, the hit effect on `hitOn`, which may be
// null if only the text is wanted.
void Skill::showPassive(PassiveSkillId passive, BattleUnit& unit, BattleUnit* hitOn) {
  unit.ShowPassiveSkillEffectText(passive);
  const SkillData* row =
      tables_->GetSkillData(SkillType::PASSIVE, CreatureType::KNIGHT, static_cast<int32>(passive));
  if (row && hitOn) targetHitEffect(*hitOn, row->HitTemplateName);
}

// Returns the damage, which is higher if the caster has this passive skill and it succeeds.
double Skill::boosted(double damage, PassiveSkillId passive, int percent, BattleUnit* hitOn) {
  double share = passiveValue(*caster_, passive, percent);
  if (share <= 0) return damage;
  showPassive(passive, *caster_, hitOn);
  // The share is a percentage: with a share of 25, a damage of 100 becomes 125.
  return damage * (1 + share * 0.01);
}

double Skill::GetSkillBaseDamage() {
  BattleUnit& caster = *caster_;
  // The value of the skill's first effect is the base, whichever of its effects causes the hit.
  double damage = value(0);
  if (caster.Type() == CreatureType::KNIGHT) damage *= 1 + std::max(caster.PlayBattleParam().SkillDamage, 0.);
  damage *= 1 + caster.skillEffect(SkillEffectType::SKILL_DAMAGE_UP);
  // Applies once the caster has 30 percent of its health or less, for example 250 of 1000.
  if (caster.PlayBattleParam().Hp / caster.BattleParam().Hp <= 0.3)
    damage = boosted(damage, PassiveSkillId::FINAL_BLOW, 100, &caster);
  return damage * (1 + caster.GetSkillDamageCard() * 0.01);
}

double Skill::GetNormalBaseDamage() {
  BattleUnit& caster = *caster_;
  double damage =
      caster.PlayBattleParam().Damage * (1 + std::max(caster.PlayContentsBattleParam().Damage, 0.));
  // The part of its health that the caster has lost. At full health it is 0 and the passive skill
  // isn't asked for. With half lost and a share of 0.4, a damage of 100 becomes 120.
  double lost = 1 - caster.PlayBattleParam().Hp / caster.BattleParam().Hp;
  double share = lost > 0 ? passiveValue(caster, PassiveSkillId::BERSERKER) : 0;
  if (share <= 0) return damage;
  const SkillData* row = tables_->GetSkillData(SkillType::PASSIVE, CreatureType::KNIGHT,
                                               static_cast<int32>(PassiveSkillId::BERSERKER));
  if (row) targetHitEffect(caster, row->HitTemplateName);
  return damage * (1 + share * lost);
}

double Skill::ApplyCriticalModifiers(double damage, BattleUnit& target, DamageType& type, bool& critical) {
  BattleUnit& caster = *caster_;
  BattleUnit* main = target_.get();
  // Chances count in ten-thousandths. A CriticalProb of 3000 against a CriticalResist of 500, with
  // a CRITICAL_PROB_DOWN of 0.1, leaves 1500, which is about 15 percent.
  double chance = caster.PlayBattleParam().CriticalProb - target.PlayBattleParam().CriticalResist -
                  caster.skillEffect(SkillEffectType::CRITICAL_PROB_DOWN) * 10000;
  critical = chance > Battle::Instance->chance().range(0, 10000) || criticalTest;
  if (critical) {
    type = DamageType::CRITICAL_DAMAGE;
    damage *= caster.PlayBattleParam().CriticalDamage *
              (1 + std::max(caster.PlayContentsBattleParam().CriticalDamage, 0.));
    // Every fourth critical hit in a row gets the bonus. The count is kept in the caster, so it
    // goes on from one skill to the next, and a hit that isn't critical sets it back to 0.
    if (++caster.PassiveSkillCriticalCount == 4) {
      caster.PassiveSkillCriticalCount = 0;
      damage = boosted(damage, PassiveSkillId::LUCKY_STRIKE, 100, main);
    }
    if (caster.hasSkillEffect(SkillEffectType::DAMAGE_UP))
      damage = boosted(damage, PassiveSkillId::BEAST_OF_WAR, 50, &caster);
    if (caster.hasSkillEffect(SkillEffectType::ATTACK_SPEED_UP))
      damage = boosted(damage, PassiveSkillId::LIGHTSPEED_COMBO, 50, &caster);
    if (main && main->hasSkillEffect(SkillEffectType::MAGIC_HINDRANCE))
      damage = boosted(damage, PassiveSkillId::JUDGMENT_OF_THUNDER, 60, &target);
  } else {
    caster.PassiveSkillCriticalCount = 0;
  }
  // These factors also apply to hits that aren't critical. They multiply instead of adding up: 100
  // with a DAMAGE_UP of 0.5 and a DAMAGE_DOWN of 0.2 gives 100 * 1.5 * 0.8 = 120.
  return damage * (1 + caster.skillEffect(SkillEffectType::DAMAGE_UP)) *
         (1 - caster.skillEffect(SkillEffectType::DAMAGE_DOWN)) *
         (1 - caster.skillEffect(SkillEffectType::PASSIVE_DAMAGE_DOWN));
}

// The passive skills look at the state of the main target, even when another unit is hit. The
// DEFENSE_UP at the end is that of the unit that is hit.
double Skill::ApplyEffectModifiers(double damage, BattleUnit& target) {
  const BattleUnit* main = target_.get();
  if (main && main->hasSkillEffect(SkillEffectType::CRITICAL_PROB_DOWN))
    damage = boosted(damage, PassiveSkillId::WRATH_OF_THE_FALLEN, 50, &target);
  double share = passiveValue(*caster_, PassiveSkillId::WILL_COLLAPSE, 20);
  if (share > 0 && main &&
      main->countSkillEffects(SkillEffectType::DEBUFF_TYPE_START, SkillEffectType::DEBUFF_TYPE_END) >= 3)
    damage *= 1 + share * 0.01;
  return damage * (1 - target.skillEffect(SkillEffectType::DEFENSE_UP));
}

double Skill::ApplyDefense(double damage, BattleUnit& target, bool isSkill) {
  BattleUnit& caster = *caster_;
  const BattleParameter &own = caster.PlayBattleParam(), &his = target.PlayBattleParam();
  double penetration =
      (isSkill ? own.SkillPenetration : own.Penetration) + target.skillEffect(SkillEffectType::DEFENSE_DOWN);
  // exchange() also clears the value, so that one critical hit strengthens only one later hit.
  if (double exposed = std::exchange(caster.WeaknessExposureValue, 0); exposed > 0) {
    penetration += exposed;
    showPassive(PassiveSkillId::WEAKNESS_EXPOSURE, caster, &target);
  }
  // Without the lower limit of 0, penetration above the defence would add damage.
  double defense = std::max((isSkill ? his.SkillDefense : his.Defense) - penetration, 0.) *
                   (1 - target.skillEffect(SkillEffectType::PASSIVE_DEFENSE_DOWN));
  if (target.hasSkillEffect(SkillEffectType::DEFENSE_UP) &&
      target.hasSkillEffect(SkillEffectType::REFLECTION))
    if (double share = passiveValue(target, PassiveSkillId::IMPENETRABLE_DEFENSE); share > 0) {
      defense *= 1 + share * 0.01;
      showPassive(PassiveSkillId::IMPENETRABLE_DEFENSE, target, nullptr);
    }
  // A hit does at least 1 damage, even if the defence reaches 1 or more. The second defence below
  // works on this result and has the same limit: 0.5 turns 146 into 73.
  damage = std::max((1 - defense) * damage, 1.);
  double ofMode = target.PlayContentsBattleParam().Defense;
  return ofMode > 0 ? std::max((1 - ofMode) * damage, 1.) : damage;
}

// A critical hit can cause extra hits (steps), each with its own chance and its own damage. Only the last
// eight steps that the attacker has are shown.
void Skill::ApplySuperCritical(BattleUnit& target, DamageType type) {
  BattleUnit& caster = *caster_;
  const auto chances = caster.PlayBattleParam().UpperCriticalDamageList;
  auto steps = static_cast<int>(std::ranges::count_if(chances, [](double chance) { return chance > 0; }));
  double more = std::max(caster.GetJewelAbility(AbilityType::UPPER_CRITICAL_DAMAGE_ABILITY_UP), 0.);
  int32 shown = 0;
  for (int step = 0; step < static_cast<int>(chances.size()); ++step) {
    // Each step draws for itself, so a failed one doesn't stop those after it.
    if (chances[static_cast<std::size_t>(step)] - target.PlayBattleParam().CriticalResist <=
        Battle::Instance->chance().range(0, 10000))
      continue;
    // The damage comes from the rules, not from the hit that caused it, and doesn't pass through
    // ApplyDefense(). An entry of 1000 with a bonus of 0.2 gives 1200.
    double damage =
        Battle::Instance->rules().upperCriticalDamage[static_cast<std::size_t>(step)] * (1 + more);
    if (damage < 1) return;
    // With ten steps, steps 0 and 1 are hidden; with eight or fewer, none is. Hidden steps still
    // do damage, and `shown` numbers the visible ones from 1.
    bool hidden = step < steps - 8;
    if (!hidden) ++shown;
    caster.TotalAttackDamage += damage;
    target.SetDamage({&caster, damage, type, caster.Type(), shown, SkillEffectType::NONE, true, hidden});
  }
}

void Skill::ApplyPostDamageEffects(double damage, BattleUnit& target, DamageType type, bool critical) {
  BattleUnit& caster = *caster_;
  // Reflected damage goes straight to SetDamage() and not through applyDamage(), so this method
  // doesn't reflect it a second time. A REFLECTION of 0.1 returns 30 of a damage of 300, counted
  // after the defence.
  if (target.hasSkillEffect(SkillEffectType::REFLECTION))
    caster.SetDamage({&target, target.skillEffect(SkillEffectType::REFLECTION) * damage, DamageType::SKILL,
                      (target_ ? *target_ : target).Type(), 0, SkillEffectType::REFLECTION, critical});
  if (caster.hasSkillEffect(SkillEffectType::VAMPIRE))
    caster.Heal(caster.skillEffect(SkillEffectType::VAMPIRE) * damage);
  if (type != DamageType::CRITICAL_DAMAGE) return;
  if (double share = passiveValue(caster, PassiveSkillId::VITAL_HARVEST, 30); share > 0) {
    caster.Heal(share * 0.01 * damage);
    showPassive(PassiveSkillId::VITAL_HARVEST, caster, &caster);
  }
}
