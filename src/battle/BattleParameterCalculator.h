// What a hero can do: the stats of his creature, and everything that a player's state adds to them.
#pragma once

#include <string>

#include "tables/BattleParameter.h"

class PropertyStorage;
struct BattleFormula;
struct HeroProperty;

struct BattleParameterCalculator {
  // Throws when the tables don't have the hero's creature. The formula gets the shares of some sources.
  static BattleParameter Calculate(const HeroProperty& hero, const PropertyStorage& state,
                                   BattleFormula* formula = nullptr);

  // The same for people: a line for each source that gives something.
  static std::string Explain(const HeroProperty& hero, const PropertyStorage& state);
};
