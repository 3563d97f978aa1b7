// What the screens of the land call buildings, and what they say a level needs.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "player/territory/Buildings.h"

std::string buildingName(const TerritoryData& row);
std::string leagueName(LeagueType league);
// One text for each thing that is missing. `building` is the one for a building of some level.
std::vector<std::string> needTexts(const BuildingNeeds& needs, std::string_view building);
