#include "tables/LeagueTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void LeagueTables::read(TableReader& read) {
  read(LEAGUE, leagues_, available);
  for (const LeagueData& league : leagues_.rows()) maxStageNo_ += league.StartingRank;
  read(PVP_REWARD, pvpRewards_, firstWins);
  read(DUEL_RANKING_REWARD, duelRewards_, firstWins);
  read(MILITARY_RANK, ranks_, available | firstWins);
}

const LeagueData* LeagueTables::GetLeague(int32 totalRank) const {
  return leagues_.rows().first([&](auto& league) { return (totalRank -= league.StartingRank) < 0; });
}
