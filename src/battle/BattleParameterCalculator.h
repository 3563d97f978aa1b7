// Calculates a hero's stats: his basic stats from the creature table, and everything that the player's state
// adds.
#pragma once

#include <string>

#include "tables/BattleParameter.h"

class PropertyStorage;
struct BattleFormula;
struct HeroProperty;

struct BattleParameterCalculator {
  // Returns the hero's stats. Throws if the tables don't have the hero's creature. If `formula` isn't null,
  // stores in it how much some sources have contributed, for --stats.
  static BattleParameter Calculate(const HeroProperty& hero, const PropertyStorage& state,
                                   BattleFormula* formula = nullptr);

  // Returns the hero's stats as a text for developers, with a line for each source.
  static std::string Explain(const HeroProperty& hero, const PropertyStorage& state);
};
