// A fighter of the hero's kind: the player's own hero, opponents in duels and the league, hired soldiers, and
// the figures of other players around the world boss. He wears one of 21 figures and takes his stats from a
// player's state.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/ObjectPool.h"
#include "battle/BattleUnit.h"
#include "tables/BattleFormula.h"

class Figure;
class PropertyStorage;
struct CostumeData;
struct CreatureData;
struct HeroSkins;
struct WorldBossParticipantInfo;

class Character : public BattleUnit {
 public:
  // An opponent's state; its owner keeps it for as long as he fights. The player's own people have the
  // player's.
  void SetStorage(PropertyStorage* storage) { storage_ = storage; }
  PropertyStorage& state() const;

  static constexpr float overHead = 1.27f;  // times his height: clear of plumes and horns

  struct Role {
    bool isPlayer = false, isTerritorySoldier = false;
    bool dummy = false;  // stats come from tables
  };
  void Init(CreatureType type, int32 creatureId, Role role);
  void InitWorldBossParticipant(const WorldBossParticipantInfo& info);
  void PlayWorldBossParticipantAttack();

  bool IsPlayer() const { return role_.isPlayer; }
  bool IsTerritorySoldier() const { return role_.isTerritorySoldier; }
  double BattlePower() const { return battlePower_; }
  int32 MonsterKillCount() const { return monsterKillCount_; }
  void AddMonsterKillCount() override { ++monsterKillCount_; }

  // A hired soldier has been trained while he is in the field.
  void updateSoldierBattleParameter() { initBattleParam(); }

  void ResetBattleInfo();         // everything as new for the next fight
  void RefreshCharacterVisual();  // figure and skins
  void RefreshScaleAndBox();
  void InitialDirectionSetting();  // looks at the nearest opponent
  void SetDirection(Direction direction);
  void HideUserInfo();
  // His figure may be seen beside the place where he stands.
  Vec2 SeenAt() const { return getCenterPos() + aside_; }
  void SeeAt(Vec2 place);
  void MoveByUser(bool touched, float axis);  // the joystick: -1 to 1

  void SetDamage(const Hit& hit) override;
  void Heal(double heal) override;
  void ForceKill() override;
  void ReturnToObjectPool() override;
  void ChangeState(CreatureState state, bool forceState = false) override;
  void PlayAttackAnim(int32 groupId, int32 skillId) override;
  void updateDirection() override;

  void initSkill(int32 group) override;
  bool isEquippedSkill(SkillType type, int32 group) const override;
  bool isSkillSlotEnabled(SkillType type, int32 group) const override;
  bool checkSkillAuto(bool manual) const override;
  int32 GetTotalSkillLevel() const override;
  float GetSkillIntegrationLevelAbility() const override;
  double GetJewelAbility(AbilityType type) const override;
  double GetSkillDamageCard() const override;

  void created() override;
  void frame() override;

 protected:
  void move() override;

  // CharacterStats.cpp. A refill brings the hit points back to the full.
  void initBattleParam();
  void updateBattleParameter(bool refill);
  void updatePlayContentsBattleParameter();
  virtual void battleParameterChanged() {}

  Role role_;
  double battlePower_ = 0;

 private:
  BattleFormula& battleFormula();  // the player's hero has that of the game
  void takeTables();
  void rebuildSkills();
  void strengthenSoldier();
  void takeStageStats();

  void show(MountType mount, const HeroSkins& skins);
  void play(std::string_view animation, bool loop, float speed);
  void placeLabel();
  void CleanupAfterDeath();

  PropertyStorage* storage_ = nullptr;
  const CreatureData* creature_ = nullptr;
  BattleFormula ownFormula_;
  std::map<AbilityType, double> jewelAbilities_;
  int32 monsterKillCount_ = 0;

  std::vector<Figure*> figures_;  // by MountType
  Figure* figure_ = nullptr;
  bool giant_ = false;
  Vec2 aside_;
  float attackTime_ = 0;  // until the blow is over and he stands again
  float axis_ = 0;
  Lease label_;
};
