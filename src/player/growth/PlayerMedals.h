// Medals and elixirs, which are bought level by level.
#pragma once

#include "player/Price.h"
#include "records/GameEnums.h"

class PlayerMedals {
 public:
  Price GetMedalPrice(MedalType type, AbilityType ability) const;
  void LevelUpMedal(MedalType type, AbilityType ability, int32 count);
  Price GetElixirPrice(ElixirType type, CreatureType creature, AbilityType ability) const;
  void LevelUpElixir(ElixirType type, CreatureType creature, AbilityType ability, int32 count);
};
