// Stores what each source has contributed in a BattleFormula. Call it after adding up the bonuses of a
// source:
//
//   noteShare(formula, BonusSource::Medals, AbilityFormulaType::NONE, AbilityType::DAMAGE, sum);
#pragma once

#include <string>

#include "player/growth/Bonuses.h"
#include "tables/BattleFormula.h"

// `counted`: the formula whose bonuses were added up, NONE for all of them. BattleFormula has fields for only
// a few sums; the others are ignored.
void noteShare(BattleFormula& formula, BonusSource source, AbilityFormulaType counted, AbilityType ability,
               double sum);

// Returns a line for each share that isn't 0.
std::string sharesText(const BattleFormula& formula);
