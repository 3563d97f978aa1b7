// The names of buildings, and the texts for what a level still needs.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "player/territory/Buildings.h"

std::string buildingName(const TerritoryData& row);
std::string leagueName(LeagueType league);
// Returns a text for each missing thing. `building` is the alias of the text that asks for a building of a
// certain level.
std::vector<std::string> needTexts(const BuildingNeeds& needs, std::string_view building);
