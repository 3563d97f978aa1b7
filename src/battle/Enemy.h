// Monsters and bosses. They take their stats from the row of the stage and look to the left.
#pragma once

#include "battle/BattleUnit.h"
#include "tables/StageTables.h"

class Figure;
struct CreatureData;

class Enemy : public BattleUnit {
 public:
  // Builds him for a creature and a stage. The index is his kind among the monsters of a field.
  void Init(CreatureType type, int32 monsterId, int32 stageNo, bool isBoss, int monsterIndex);
  bool IsBoss() const { return isBoss_; }

  // A blow without a skill, on the player's hero. Field monsters burst with it. None of the present ones
  // strikes like that.
  void Attacked();
  void SetDamage(const Hit& hit) override;
  bool CheckSkillInvalidation() const override;
  void ChangeState(CreatureState state, bool forceState = false) override;
  void PlayAttackAnim(int32 groupId, int32 skillId) override;
  void updateDirection() override;
  void ForceKill() override;
  void ReturnToObjectPool() override;
  void SpawnEffect();

  void created() override;
  void frame() override;

 protected:
  static constexpr float bossFallSeconds = 2.3f;

  void move() override;
  virtual void afterInit() {}
  virtual void afterAttack() {}
  virtual void GiveReward() {}
  virtual Direction artLooks() const { return Direction::LEFT; }
  virtual void changeAnimation(std::string_view name, float speed, bool loop);
  virtual Routine fadeOut(float seconds);  // and then he is gone
  void SetAnimation(std::string_view name, bool loop);
  void face(Direction direction);
  bool mayChange(CreatureState state, bool forceState) const;
  void die(float seconds) { start(fadeOut(seconds)); }
  void playEffect(const char* address, double time);

  Figure* figure_ = nullptr;
  const CreatureData* creature_ = nullptr;
  const BattleContentsData* contents_ = nullptr;  // the stage that he stands for
  int monsterIndex_ = 0;
  float attackTime_ = 0;  // until he stands again

 private:
  void takeStage(int32 stageNo);
  void showDamage(const Hit& hit);
  void defeated(const Hit& hit);
  bool comeBack();
  // A boss's next stage or phase, with full hit points. False when there is none.
  bool changeBattleDetailData(int32 stageNo);
  bool updateRaidBossBattleParameter();

  bool isBoss_ = false;
  int32 bossKillCount_ = 0;  // phases of the raid stage that are over
};

// Who lives on the hunting field and in the tower. He pays when he dies.
class FieldMonster : public Enemy {
 protected:
  void afterAttack() override;
  void GiveReward() override;
};

// The bosses of the challenges. The world boss grows stronger as time goes by.
class RaidBoss : public Enemy {
 public:
  void StartWorldBossTimeScale();
  void StopWorldBossTimeScale() { timeScale_.stop(); }

 private:
  Routine scaleWithTime();
  RoutineHandle timeScale_;
};

// The boss of fights that have no mode of their own. He is a picture that looks to the right.
class FieldBoss : public Enemy {
 protected:
  void afterInit() override { face(Direction::LEFT); }
  void changeAnimation(std::string_view, float, bool) override {}
  Direction artLooks() const override { return Direction::RIGHT; }
};

// A boss with the figure of a hero. He falls without a burst and pays nothing.
class RaidBossForCharacter : public Enemy {
 public:
  void ChangeState(CreatureState state, bool forceState = false) override;

 protected:
  void afterInit() override { updateDirection(); }
  Direction artLooks() const override { return Direction::RIGHT; }
};
