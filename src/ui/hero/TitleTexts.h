// Texts about the titles that a player can earn.
#pragma once

#include <string>

#include "tables/CostumeTables.h"

std::string titleTypeText(CharacterTitleType type);
std::string titleGoalText(const CharacterTitleData& title);
// Returns "12%", or a plain number if damage or hit points are simply added.
std::string titleValueText(AbilityFormulaType formula, AbilityType ability, double value);
