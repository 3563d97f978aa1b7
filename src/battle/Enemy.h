// Monsters and bosses. Most of their stats come from the table row of the stage. Most of their figures are
// drawn looking to the left.
#pragma once

#include "battle/BattleUnit.h"
#include "tables/StageTables.h"

class Figure;
struct CreatureData;

class Enemy : public BattleUnit {
 public:
  // Sets the enemy up for a creature and a stage. `monsterIndex` is the index of the monster's kind in a
  // crowd; each kind has its own share of the stage's reward.
  void Init(CreatureType type, int32 monsterId, int32 stageNo, bool isBoss, int monsterIndex);
  bool IsBoss() const { return isBoss_; }

  // Attacks the player's hero without a skill. A field monster dies when it does this. Only a test calls it.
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
  virtual Routine fadeOut(float seconds);  // removes the enemy after `seconds`
  void SetAnimation(std::string_view name, bool loop);
  void face(Direction direction);
  bool mayChange(CreatureState state, bool forceState) const;
  void die(float seconds) { start(fadeOut(seconds)); }
  void playEffect(const char* address, double time);

  Figure* figure_ = nullptr;
  const CreatureData* creature_ = nullptr;
  const BattleContentsData* contents_ = nullptr;  // the stage that its stats come from
  int monsterIndex_ = 0;
  float attackTime_ = 0;  // seconds until the attack is over

 private:
  void takeStage(int32 stageNo);
  void showDamage(const Hit& hit);
  void defeated(const Hit& hit);
  bool comeBack();
  // Starts a boss's next stage or phase, with full hit points. Returns false if there is none.
  bool changeBattleDetailData(int32 stageNo);
  bool updateRaidBossBattleParameter();

  bool isBoss_ = false;
  int32 bossKillCount_ = 0;  // completed phases of the raid stage
};

// A monster in a hunt, a tower fight or a siege. It pays its reward when it dies.
class FieldMonster : public Enemy {
 protected:
  void afterAttack() override;
  void GiveReward() override;
};

// The bosses of all challenges except promotions. The world boss grows stronger over time.
class RaidBoss : public Enemy {
 public:
  void StartWorldBossTimeScale();
  void StopWorldBossTimeScale() { timeScale_.stop(); }

 private:
  Routine scaleWithTime();
  RoutineHandle timeScale_;
};

// A field boss only has its idle animation. Its figure is drawn looking to the right. No current fight has
// one.
class FieldBoss : public Enemy {
 protected:
  void afterInit() override { face(Direction::LEFT); }
  void changeAnimation(std::string_view, float, bool) override {}
  Direction artLooks() const override { return Direction::RIGHT; }
};

// A boss with the figure of a hero. It dies without a blood effect. No current fight has one.
class RaidBossForCharacter : public Enemy {
 public:
  void ChangeState(CreatureState state, bool forceState = false) override;

 protected:
  void afterInit() override { updateDirection(); }
  Direction artLooks() const override { return Direction::RIGHT; }
};
