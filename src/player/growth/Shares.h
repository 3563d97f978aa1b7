// Stores in a BattleFormula how much each source of bonuses has contributed, so that --stats can print it.
// Call noteShare() after adding up the bonuses of a source:
//
//   noteShare(formula, BonusSource::Medals, AbilityFormulaType::NONE, AbilityType::DAMAGE, sum);
#pragma once

#include <string>

#include "player/growth/Bonuses.h"
#include "tables/BattleFormula.h"

// `counted` says which bonuses `sum` contains: SUM or MULTIPLY for only those with this formula, NONE for
// all. BattleFormula only has fields for some sources and abilities. noteShare() ignores all others.
void noteShare(BattleFormula& formula, BonusSource source, AbilityFormulaType counted, AbilityType ability,
               double sum);

// Returns a line for each share that isn't 0.
std::string sharesText(const BattleFormula& formula);
