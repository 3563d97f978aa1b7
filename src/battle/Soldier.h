// The player's own hero: he follows the player's growth as it happens.
#pragma once

#include "battle/Character.h"

class Soldier : public Character {
 public:
  void RegisterEvent();         // once, after Init
  std::string Explain() const;  // his stats for people, source by source

  void destroyed() override;

 protected:
  void battleParameterChanged() override;

  void UpdateScale() override;

 private:
  double battlePower() const;
  void changeSkillSlot(int32 group);
  void resetSkillPassedTime();
  void showLevelUpEffect();
};
