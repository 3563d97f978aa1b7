#include "app/GameRules.h"

#include <algorithm>

#include "app/DataGame.h"
#include "records/PropertyStorage.h"

int32 GetHuntingId(int32 stage, int32 leagueNo) {
  int32 field = stage + (leagueNo - 1) % 5 * 5 - 1;
  int32 count = DataGame::Instance->CommonData()->GetHuntingDataCount();
  return (count ? field % count : field) + 1;
}

std::string GetLeagueName(int32 leagueId) {
  const LeagueData* league = DataGame::Instance->CommonData()->GetLeagueByDataId(leagueId);
  return league ? GetText(league->NameAlias) : "";
}

int32 GetAdBuffLevel(const PropertyStorage& state, int32 achievementId) {
  constexpr uint8 rewardTaken = 2;
  auto watched = state.GetAchievement(achievementId);
  return watched ? std::max(watched->SubId - (watched->Finished < rewardTaken), 0) : 0;
}
