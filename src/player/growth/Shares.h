// The shares of a BattleFormula that are kept. Who has summed up a source tells of it:
//
//   noteShare(formula, BonusSource::Medals, AbilityFormulaType::NONE, AbilityType::DAMAGE, sum);
#pragma once

#include <string>

#include "player/growth/Bonuses.h"
#include "tables/BattleFormula.h"

// `counted` is the formula that the sum was taken of, NONE for all. Most sums have no field, and are dropped.
void noteShare(BattleFormula& formula, BonusSource source, AbilityFormulaType counted, AbilityType ability,
               double sum);

// A line for each share that isn't 0.
std::string sharesText(const BattleFormula& formula);
