// A skill that has been cast: it appears, moves, takes effect after some time, and ends. Its picture is an
// object from a pool. If the picture disappears early, the skill continues without it.
#pragma once

#include <memory>
#include <vector>

#include "app/ObjectPool.h"
#include "battle/BattleUnit.h"
#include "tables/SkillTables.h"

inline SkillEffectType firstEffect(const SkillData& skill) {
  return skill.EffectList.empty() ? SkillEffectType::NONE : skill.EffectList[0];
}

class Skill {
 public:
  struct Cast {
    const SkillData* data = nullptr;
    int level = 0;
    int number = 0;  // its index, if one cast creates several skills
    BattleUnit *caster = nullptr, *target = nullptr;
    BattleTag targetTag = BattleTag::Untagged;  // the side that it affects
    bool cancelled = false;                     // blocked by a debuff: invisible, without effect
  };

  void Init(const Cast& cast, int64 instanceId, Lease object);
  int64 InstanceId() const { return instanceId_; }
  const SkillData& CurrentSkillData() const { return *data_; }
  BattleTag TargetTag() const { return targetTag_; }

  void step(float seconds);
  bool isOver() const { return !live_ && casterWaits_ <= 0; }
  void Remove();                                     // ends it; units lose its buff or debuff
  void runOut() { passedTime_ += data_->Duration; }  // a buff or debuff ends with its next step

  // For tests. passiveTest: passive skills always succeed. criticalTest: all normal attacks are critical.
  inline static bool passiveTest = false, criticalTest = false;

 private:
  // Skill.cpp
  bool isBuff() const {
    return data_->ActionType == SkillActionType::BUFF || data_->ActionType == SkillActionType::DEBUFF;
  }
  void stepInterval(float seconds);
  bool allTargetsDead() const;
  void takeOff();
  void finish(float delay);
  double value(std::size_t effect) const { return skillValue(*data_, effect, level_); }
  BattleUnit* registered(int64 instanceId) const;
  bool draw(int percent) const;

  // SkillPlaces.cpp
  void place();
  void setOff();
  void move(float seconds);
  void dash();
  Vec2 basePos() const;
  bool isInRange(Vec2 point, const BattleUnit& unit, float range) const;

  // SkillEffects.cpp
  void applyEffect();
  void chooseTargets();
  bool applyTo(BattleUnit& unit, std::size_t effect, int& limit);
  void applyDebuff(BattleUnit& unit, SkillEffectType effect, double value);
  void attack(BattleUnit& unit, SkillEffectType effect, int& limit);
  void stun(BattleUnit& unit, double percent);
  void applyOther(BattleUnit& unit, SkillEffectType effect, double value);
  void checkCollision();
  void attachTargetEffect(BattleUnit& unit);
  void applyPassiveHitSkill(PassiveSkillId passive, int percent);
  void Immune();

  // SkillDamage.cpp
  void applyDamage(BattleUnit& target, bool isSkill, DamageType type, bool& critical);
  double GetSkillBaseDamage();
  double GetNormalBaseDamage();
  double ApplyCriticalModifiers(double damage, BattleUnit& target, DamageType& type, bool& critical);
  double ApplyEffectModifiers(double damage, BattleUnit& target);
  double ApplyDefense(double damage, BattleUnit& target, bool isSkill);
  void ApplySuperCritical(BattleUnit& target, DamageType type);
  void ApplyPostDamageEffects(double damage, BattleUnit& target, DamageType type, bool critical);
  double passiveValue(const BattleUnit& unit, PassiveSkillId passive, int percent = 100) const;
  double boosted(double damage, PassiveSkillId passive, int percent, BattleUnit* hitOn);
  void showPassive(PassiveSkillId passive, BattleUnit& unit, BattleUnit* hitOn);

  std::shared_ptr<const CommonData> tables_;  // keeps the skill's table row in memory
  const SkillData* data_ = nullptr;
  int64 instanceId_ = 0;
  int level_ = 0, number_ = 0;
  UnitRef caster_, target_;
  BattleTag casterTag_ = BattleTag::Untagged, targetTag_ = BattleTag::Untagged;
  bool cancelled_ = false, live_ = false, applying_ = false, over_ = false;

  float passedTime_ = 0, intervalTime_ = 0, hitTime_ = 0;
  float delay_ = 0;        // seconds that it stays visible after its end
  float casterWaits_ = 0;  // seconds from its end until its cool-down starts
  int execCount_ = 0, targetCount_ = 0;
  std::vector<BattleUnit*> targetUnits_;    // possible targets, before the range is checked
  std::vector<int64> affected_, collided_;  // ids of units affected so far, and of units touched

  Lease object_;
  Vec2 basePos_, boxSize_;
  float mirror_ = 1;  // -1: its offsets are mirrored
  struct {
    Vec2 from, to;
    float after = 0, seconds = 0, passed = 0;
  } flight_;
};

// Returns the level of the player's own passive skill, or 0.
int passiveLevel(PassiveSkillId passive);

// Plays the effect of a pooled object, unless the player has switched effects off. Returns its length in
// seconds, which is at least `atLeast`.
float playEffect(Lease& object, float atLeast);
// Shows the effect of a hit or of a passive skill on this unit.
void targetHitEffect(const BattleUnit& unit, const std::string& effect);
void SpawnWorldHitEffectsAround(const BattleUnit& unit, const std::string& effect, int count, float radius,
                                float yJitter);
