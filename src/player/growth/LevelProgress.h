// How far the hero has come towards his next level.
#pragma once

#include "player/PlayerAccess.h"

struct LevelProgress {
  double gained = 0;  // experience since the last level-up
  double part = 0;    // share of the next level's experience, from 0 to 1
};

inline LevelProgress levelProgress(const HeroProperty& hero) {
  const double gained = hero.Exp - tables().GetLevelTotalEXP(hero.Level);
  if (gained <= 0) return {};
  const double wanted =
      hero.Level >= Player::highestHeroLevel ? 0 : tables().GetLevelRequireEXP(hero.Level + 1);
  return {gained, gained >= wanted ? 1 : gained / wanted};
}
