// A fighter with a hero's figure: the player's hero, opponents in duels and the league, hired soldiers, and
// other players at the world boss. It has one figure on foot and one for each mount, and shows one of them.
// Its stats are those of a player's hero, unless its role is `dummy`.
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
  // Sets the state of an opponent. The caller must keep it in memory during the fight. The player's own units
  // use the player's state.
  void SetStorage(PropertyStorage* storage) { storage_ = storage; }
  PropertyStorage& state() const;

  static constexpr float overHead = 1.27f;  // bar's height above the feet, in heights of the unit

  struct Role {
    bool isPlayer = false, isTerritorySoldier = false;
    bool dummy = false;  // its stats aren't those of a player's hero
  };
  void Init(CreatureType type, int32 creatureId, Role role);
  void InitWorldBossParticipant(const WorldBossParticipantInfo& info);
  void PlayWorldBossParticipantAttack();

  bool IsPlayer() const { return role_.isPlayer; }
  bool IsTerritorySoldier() const { return role_.isTerritorySoldier; }
  double BattlePower() const { return battlePower_; }
  int32 MonsterKillCount() const { return monsterKillCount_; }
  void AddMonsterKillCount() override { ++monsterKillCount_; }

  // Recalculates a hired soldier's stats. Called for all soldiers on the field when the player levels one up.
  void updateSoldierBattleParameter() { initBattleParam(); }

  void ResetBattleInfo();         // refills hit points; resets cool-downs and effects
  void RefreshCharacterVisual();  // sets figure and skins
  void RefreshScaleAndBox();
  void InitialDirectionSetting();  // turns towards the nearest opponent
  void SetDirection(Direction direction);
  void HideUserInfo();
  // Returns where the figure is shown. Hired soldiers are shown a little beside their real position if they
  // would cover the hero or each other.
  Vec2 SeenAt() const { return getCenterPos() + aside_; }
  void SeeAt(Vec2 place);
  void MoveByUser(bool touched, float axis);  // `axis`: the joystick, from -1 (left) to 1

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

  // CharacterStats.cpp. `refill` restores all hit points.
  void initBattleParam();
  void updateBattleParameter(bool refill);
  void updatePlayContentsBattleParameter();
  virtual void battleParameterChanged() {}

  Role role_;
  double battlePower_ = 0;

 private:
  BattleFormula& battleFormula();  // the player's hero uses the one in DataGame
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

  std::vector<Figure*> figures_;  // indexed by MountType
  Figure* figure_ = nullptr;
  bool giant_ = false;
  Vec2 aside_;
  float attackTime_ = 0;  // seconds until the attack is over
  float axis_ = 0;
  Lease label_;
};
