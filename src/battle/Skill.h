// One live cast of a skill: it lands somewhere, moves, hits when its time has come, and is over. What is seen
// of it is an object from a pool, whose loss changes nothing.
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
    int number = 0;  // of those that one cast makes
    BattleUnit *caster = nullptr, *target = nullptr;
    BattleTag targetTag = BattleTag::Untagged;  // whom it affects
    bool cancelled = false;                     // is there, shows nothing and does nothing
  };

  void Init(const Cast& cast, int64 instanceId, Lease object);
  int64 InstanceId() const { return instanceId_; }
  const SkillData& CurrentSkillData() const { return *data_; }
  BattleTag TargetTag() const { return targetTag_; }

  void step(float seconds);
  bool isOver() const { return !live_ && lingers_ <= 0; }
  void Remove();                                     // ends it; what it has put on units comes off
  void runOut() { passedTime_ += data_->Duration; }  // a buff or debuff ends with its next step

  // For tests: every draw of a passive skill, or every critical one, succeeds.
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

  std::shared_ptr<const CommonData> tables_;  // whose row it keeps
  const SkillData* data_ = nullptr;
  int64 instanceId_ = 0;
  int level_ = 0, number_ = 0;
  UnitRef caster_, target_;
  BattleTag casterTag_ = BattleTag::Untagged, targetTag_ = BattleTag::Untagged;
  bool cancelled_ = false, live_ = false, applying_ = false, over_ = false;

  float passedTime_ = 0, intervalTime_ = 0, hitTime_ = 0;
  float delay_ = 0;    // seconds that it is still seen after its end
  float lingers_ = 0;  // that its caster waits for it then
  int execCount_ = 0, targetCount_ = 0;
  std::vector<BattleUnit*> targetUnits_;    // of the present application
  std::vector<int64> affected_, collided_;  // everybody so far

  Lease object_;
  Vec2 basePos_, boxSize_;
  float mirror_ = 1;  // -1: its offsets point to the other side
  struct {
    Vec2 from, to;
    float after = 0, seconds = 0, passed = 0;
  } flight_;
};

// Of the player's own passive skill; 0 when he hasn't got it.
int passiveLevel(PassiveSkillId passive);

// What plays on an object from a pool, by the player's wish, for as long as it takes.
float playEffect(Lease& object, float atLeast);
// Where a blow lands.
void targetHitEffect(const BattleUnit& unit, const std::string& effect);
void SpawnWorldHitEffectsAround(const BattleUnit& unit, const std::string& effect, int count, float radius,
                                float yJitter);
