// A fighter: its side, stats, skills, effects, targets and movement. Enemies (Enemy.h) and heroes
// (Character.h) derive from it.
//
// Its node is a child of the battle's ground. The node's position is the position in the world, at the feet.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "battle/SkillInfo.h"
#include "engine/Node.h"
#include "records/GameEnums.h"
#include "tables/BattleParameter.h"

class Battle;
class BattleUnit;
class CommonData;
class HpSlider;
class Random;

ENUM(CreatureState, int32, NONE, IDLE, MOVE, ATTACK, DEAD, APPEAR, CAST, HAPPY, STUN, WAITING)
ENUM(Direction, int32, RIGHT, LEFT)

// The sides of a fight: the player's (Character) and the enemies' (Monster). Untagged units don't fight: they
// are dead, or only shown.
enum class BattleTag : uint8 { Untagged, Character, Monster };

// A reference to a unit. Figures come from pools: the reference becomes null when the unit's figure is used
// again for another unit.
class UnitRef {
 public:
  UnitRef() = default;
  UnitRef(BattleUnit* unit);
  BattleUnit* get() const;
  BattleUnit* operator->() const { return get(); }
  BattleUnit& operator*() const { return *get(); }
  explicit operator bool() const { return get() != nullptr; }

 private:
  Weak<BattleUnit> unit_;
  int64 id_ = 0;
};

// The damage of an attack or a skill when it reaches its target.
struct Hit {
  BattleUnit* attacker = nullptr;
  double damage = 0;
  DamageType type = DamageType::DAMAGE;
  CreatureType ownerType = CreatureType::NONE;  // the attacker's type
  int32 upperCriticalNo = 0;  // counts the extra hits after a critical hit; 0: not one of them
  SkillEffectType effectType = SkillEffectType::NONE;
  bool skillCritical = false;
  bool damageHide = false;  // show no number
};

class BattleUnit : public Component {
 public:
  // Identity
  int64 InstanceId() const { return instanceId_; }
  CreatureType Type() const { return type_; }
  int32 CreatureId() const { return creatureId_; }
  BattleTag MyTag() const { return myTag_; }
  BattleTag GetTargetTag() const { return targetTag_; }
  BattleTag GetTargetTagForSkill(const SkillData& skill) const;
  // Sets the unit's side. After Untagged, MyTag() still returns the side that the unit fought for.
  void SetTag(BattleTag tag);
  bool isUntagged() const { return untagged_; }

  // Stats: the full ones, the current ones (Hp is what is left), and the bonuses of the battle mode (as
  // fractions: 0.1 is 10%).
  const BattleParameter& BattleParam() const { return battleParam_; }
  const BattleParameter& PlayBattleParam() const { return playBattleParam_; }
  const BattleParameter& PlayContentsBattleParam() const { return playContentsBattleParam_; }
  double MaxHp() const { return mapHp_; }
  double TotalAttackDamage = 0, TotalDamageReceived = 0;  // in this battle

  // State
  CreatureState State() const { return state_; }
  bool IsDied() const { return state_ == CreatureState::DEAD; }
  Direction Dir() const { return dir_; }
  bool ManualMove() const { return manualMovement_; }
  // While true, the bar with hit points doesn't change. Nothing sets this, because a hero changes his costume
  // within a frame.
  bool CostumeChanging = false;
  bool Immovable = false;
  bool IsTargetable = true;

  // Position
  Vec2 TargetPos;
  Vec2 getCenterPos() const { return node().position; }
  Vec2 Box2DSize() const { return box2DSize_; }
  float UiWidth() const { return box2DSize_.x; }
  float UiHeight() const { return box2DSize_.y; }
  void ResetPos(Vec2 position) { node().position = position; }
  void SetRandomTargetPos();

  // Different for each kind of unit
  virtual void SetDamage(const Hit& hit) = 0;
  virtual void Heal(double heal);
  virtual void ForceKill() {}  // dies at once, without animation or reward
  virtual void ReturnToObjectPool() {}
  // Changes the unit's state. Without `forceState`, a dead unit stays dead, and the current state doesn't
  // start again. Immovable units never walk.
  virtual void ChangeState(CreatureState state, bool forceState = false) = 0;
  virtual void PlayAttackAnim(int32 groupId, int32 skillId) = 0;
  virtual void updateDirection() = 0;  // turns towards TargetPos
  virtual void UpdateScale() {}
  virtual void AddMonsterKillCount() {}
  void ApplyWorldBossTimeScale(double damage, double critical, double skillDamage, double penetration,
                               double skillPenetration);

  // isEquippedSkill() returns whether a skill group is in the unit's deck, and isSkillSlotEnabled() whether
  // its slot is switched on. checkSkillAuto() returns false if the cast isn't `manual` and the player has
  // switched off the hero's automatic casts.
  virtual bool isEquippedSkill(SkillType, int32 /*group*/) const { return false; }
  virtual bool isSkillSlotEnabled(SkillType, int32 /*group*/) const { return true; }
  virtual bool checkSkillAuto(bool /*manual*/) const { return true; }
  // Whether the skill effect DAMAGE can't hurt the unit.
  virtual bool CheckSkillInvalidation() const { return false; }
  virtual int32 GetTotalSkillLevel() const { return 0; }
  // Returns by how much GetTotalSkillLevel() shortens the cool-downs of skills: 0.1 is 10%.
  virtual float GetSkillIntegrationLevelAbility() const { return 0; }
  virtual double GetJewelAbility(AbilityType) const { return 0; }  // as a fraction
  virtual double GetSkillDamageCard() const { return 0; }          // percent, from a card for skill damage

  // Skills
  virtual void initSkill(int32 group);  // adds or updates a skill group; 0: all that the unit has
  const SkillInfo* GetSkillInfo(int32 group) const;
  SkillInfo* findSkill(int32 group);
  const SkillData* findSkillRow(int32 group, int32 id) const;  // among the skills that it has
  bool UseSkill(int32 group);  // casts it as if the player had tapped it; false if that isn't possible now
  void changeTotalSkillCooltime(float share);
  void changeAttackSkillCooltime(int32 group, float share);

  // Effects on this unit: at most one of each type
  void AttachSkillEffect(SkillEffectType type, double value, bool withText = false);
  void DetachSkillEffect(SkillEffectType type);
  // Removes an effect as DetachSkillEffect() does, but doesn't let a stunned unit move again.
  void expireSkillEffect(SkillEffectType type) { effects_ &= ~(uint64(1) << int(type)); }
  void ClearSkillEffect() { effects_ = 0; }
  bool hasSkillEffect(SkillEffectType type) const { return effects_ >> int(type) & 1; }
  double skillEffect(SkillEffectType type) const { return hasSkillEffect(type) ? values_[int(type)] : 0; }
  void setSkillEffect(SkillEffectType type, double value) { values_[int(type)] = value; }
  // Returns how many effects of the types between these two are active.
  int countSkillEffects(SkillEffectType start, SkillEffectType end) const;

  // SetBlock() stops the unit's walking and normal attacks for some seconds, and an enemy's skills too.
  // SetDash() does the same, but shows the unit running, because a skill moves it.
  void SetBlock(float seconds, bool isStun);
  void SetDash(float seconds);

  // Numbers, texts and effects on the screen
  void showNumber(double value, DamageType type, int32 upperCriticalNo = 0);
  void ShowSkillEffectText(SkillEffectType type);
  void ShowPassiveSkillEffectText(PassiveSkillId passive);
  void showCriticalEffect();

  int32 PassiveSkillCriticalCount = 0;  // critical hits in a row; 0 again after the fourth
  double WeaknessExposureValue = 0;     // additional penetration for the next hit
  // For tests: if this isn't 0, the unit casts only this skill group and normal attacks by itself.
  int32 CurrentSkillForTest = 0;

  void fixedStep() override;
  void hidden() override;

 protected:
  virtual void move() {}

  void beginLife();                  // sets a new id; resets skills, effects, timers and totals
  void measure(const Node& figure);  // sets the box from the figure's size and scale
  void stepSkillClocks();
  void addSkill(SkillInfo skill);  // to its group in skillList_
  void behavior();                 // looks for targets, casts skills that are ready, and walks
  Vec2 stepTowards(Vec2 target, float speed) const;  // position after one fixed step, within the map
  float speedFactor() const;                         // for walking
  float attackSpeedFactor() const;

  Battle& battle() const;
  Random& chance() const;  // for everything that affects the result

  std::shared_ptr<const CommonData> tables_;  // keeps the unit's table rows in memory
  CreatureType type_ = CreatureType::NONE;
  int32 creatureId_ = 0;
  BattleParameter battleParam_, playBattleParam_, playContentsBattleParam_;
  double mapHp_ = 0;
  CreatureState state_ = CreatureState::NONE;
  Direction dir_ = Direction::RIGHT;
  bool manualMovement_ = false;
  bool skillUpdate_ = false;  // whether the list of skills has been filled
  float blockTime_ = 0, idleWaitingTime_ = 0;
  std::vector<SkillGroup> skillList_;
  Weak<HpSlider> hpSlider_;

 private:
  // UnitTargets.cpp
  bool getLivingTargets(BattleTag tag);
  bool getAttackTargets(const SkillData& skill, float wider);
  void checkMove();

  // UnitSkills.cpp
  void checkAvailableSkill();
  bool checkSkillActivation(const SkillInfo& skill, bool manual);
  bool isWorthCasting(const SkillInfo& skill);
  bool hasWaited(float& wait);
  void createSkill(SkillInfo skill);  // on itself or on units in targetUnits_
  bool castOn(BattleUnit& target, const SkillInfo& skill, int spawn);
  float cooltimeOf(const SkillData& skill) const;  // with the attack speed
  void restartCooltime(const SkillData& row);
  SkillInfo* findSkill(const SkillData& row);

  int64 instanceId_ = 0;
  BattleTag myTag_ = BattleTag::Untagged, targetTag_ = BattleTag::Untagged;
  bool untagged_ = true;
  Vec2 box2DSize_;
  uint64 effects_ = 0;  // one bit for each SkillEffectType
  std::array<double, 64> values_{};
  float buffRemovalWait_ = 0, debuffRemovalWait_ = 0;

  std::vector<BattleUnit*> livingTargets_, targetUnits_, sightCandidates_;
  float distanceFromEnemy_ = 0;
  UnitRef closestEnemy_, lockedSightEnemy_;
  double lockedSightEnemyUntil_ = 0;
};
