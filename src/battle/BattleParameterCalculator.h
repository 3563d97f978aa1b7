// Calculates a hero's stats: those of his creature, and everything that the player's state adds.
#pragma once

#include <string>

#include "tables/BattleParameter.h"

class PropertyStorage;
struct BattleFormula;
struct HeroProperty;

struct BattleParameterCalculator {
  // Throws if the tables don't have the hero's creature. `formula` is filled with the shares of some sources.
  static BattleParameter Calculate(const HeroProperty& hero, const PropertyStorage& state,
                                   BattleFormula* formula = nullptr);

  // Returns the same as text for people, with a line for each source.
  static std::string Explain(const HeroProperty& hero, const PropertyStorage& state);
};
