// The boss of a promotion: a hero's figure that fights as an enemy.
#pragma once

#include "battle/Enemy.h"

class EnemyHero : public Enemy {
 public:
  void ChangeState(CreatureState state, bool forceState = false) override;
  void updateDirection() override {}  // always looks to the left

 protected:
  void afterInit() override;
  void changeAnimation(std::string_view name, float speed, bool loop) override;
  Routine fadeOut(float duration) override;
};
