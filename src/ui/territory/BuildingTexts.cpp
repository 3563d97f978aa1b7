#include "ui/territory/BuildingTexts.h"

#include "app/GameRules.h"
#include "player/PlayerAccess.h"

std::string buildingName(const TerritoryData& row) {
  return GetText(row.BuildingId == castleBuilding ? "TEXT_CASTLE" : row.NameAlias);
}

std::string leagueName(LeagueType league) { return GetLeagueName(static_cast<int32>(league)); }

std::vector<std::string> needTexts(const BuildingNeeds& needs, std::string_view building) {
  std::vector<std::string> texts;
  if (needs.league) texts.push_back(GetText("TEXT_CASTLE_LEVEL_LEAGUE_CONDITION", leagueName(*needs.league)));
  if (needs.buildingCount) texts.push_back(GetText("TEXT_CASTLE_LEVEL_CONDITION", needs.buildingCount));
  for (auto [id, level] : needs.buildings)
    if (const TerritoryData* row = tables().GetTerritoryData(id, level))
      texts.push_back(GetText(building, level, buildingName(*row)));
  return texts;
}
