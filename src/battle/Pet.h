// A pet stands beside a fighter and cheers when its side wins. It doesn't fight. Pets are drawn facing right.
#pragma once

#include "battle/BattleUnit.h"

class Figure;

enum class PartyType { HERO, ENEMY };

class Pet : public Component {
 public:
  void Init(PartyType party, int32 petId, BattleUnit* owner);
  int32 PetId() const { return petId_; }

  void UpdatePos(Vec2 position) { basePos_ = position; }  // used when the pet next becomes idle
  void UpdateScale(float scale);                          // keeps its direction
  // ATTACK: it cheers. IDLE: it returns to its place. Other states have no effect.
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
