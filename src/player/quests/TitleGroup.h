// Titles are in groups, one for each way to grow. A rule that may have earned a title names its group:
//
//   change.title(TitleGroup::TRAINING);
//
// The value of a group is the number of its first title in the achievement table. The others follow it.
#pragma once

#include "base/Types.h"

enum class TitleGroup : int32 {
  STAGE = 40011,

  HP_REINFORCEMENT = 41011,
  DAMAGE_REINFORCEMENT = 41021,
  TRAINING = 41031,
  MEDAL = 41041,
  PET = 41051,
  FATE = 41061,
  ARTIFACT = 41071,
  TATTOO = 41081,
  ELIXIR = 41091,
  BAGUA = 41101,
  RING_COLLECTION = 41111,
  DIMENSION_SWORD = 41121,
  EMBLEM = 41131,
  HERO_PASSIVE = 41141,

  WEAPON = 42011,
  SHIELD = 42021,
  HELMET = 42031,
  ARMOR = 42041,
  RING = 42111,
  NECKLACE = 42121,
  EARRING = 42131,
  SKILL = 42211,
  PASSIVE_SKILL = 42221,

  HP = 43011,
  DAMAGE = 43021,
  CRITICAL_PROB = 43031,
  CRITICAL_DAMAGE = 43041,
  DEFENSE = 43051,
  PENETRATION = 43061,
  SKILL_DAMAGE = 43071,
  ATTACK_SPEED = 43081,
  SUPER_CRITICAL = 43091,
  SKILL_DEFENSE = 43101,
  SKILL_PENETRATION = 43111,

  DUNGEON = 44011,
  RAID = 44021,
  TOWER = 44031,
  DUEL = 44041,
  PROMOTION = 44051,
  DEVILS_WORLD = 44061,

  MEDAL_2 = 46011,
  FATE_2 = 46021,
  TATTOO_2 = 46031,
  EMBLEM_2 = 46041,
  JEWEL = 46051,
  ELIXIR_2 = 46061,
  LIANDAN = 46071,
  BAGUA_2 = 46081,

  SOLDIER = 47011,
};
