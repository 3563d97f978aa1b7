// What the windows of the titles say alike.
#pragma once

#include <string>

#include "tables/CostumeTables.h"

std::string titleTypeText(CharacterTitleType type);
std::string titleGoalText(const CharacterTitleData& title);
// "12%", and plain where damage or hit points are simply added.
std::string titleValueText(AbilityFormulaType formula, AbilityType ability, double value);
