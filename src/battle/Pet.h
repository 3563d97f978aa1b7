// Stands by a fighter, cheers when his side wins, and doesn't fight. Its art looks to the right.
#pragma once

#include "battle/BattleUnit.h"

class Figure;

enum class PartyType { HERO, ENEMY };

class Pet : public Component {
 public:
  void Init(PartyType party, int32 petId, BattleUnit* owner);
  int32 PetId() const { return petId_; }

  void UpdatePos(Vec2 position) { basePos_ = position; }  // it goes there when it next stands idle
  void UpdateScale(float scale);                          // looking where it looks
  // ATTACK: it cheers; IDLE: back to its place. Others mean nothing to it.
  void ChangeState(CreatureState state);
  void RemovePet();

  void created() override;
  void frame() override;

 private:
  Figure* figure_ = nullptr;
  int32 petId_ = 0;
  Vec2 basePos_;
  UnitRef owner_;
  bool sawAttack_ = false;
};
