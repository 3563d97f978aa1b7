#include "app/GameRules.h"

#include "app/DataGame.h"

std::string GetLeagueName(int32 leagueId) {
  const LeagueData* league = DataGame::Instance->CommonData()->GetLeagueByDataId(leagueId);
  return league ? GetText(league->NameAlias) : "";
}
