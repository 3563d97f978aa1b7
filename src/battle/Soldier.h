// The player's own hero. (Hired soldiers are plain Characters.) His stats change as soon as the player gains
// a bonus.
#pragma once

#include "battle/Character.h"

class Soldier : public Character {
 public:
  void RegisterEvent();         // called once, after Init
  std::string Explain() const;  // explains his stats as text, source by source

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
