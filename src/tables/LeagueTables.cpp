#include "tables/LeagueTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void LeagueTables::read(TableReader& read) {
  read(LEAGUE, leagues_, available, [this](const LeagueData& league, const TableCells& cells) {
    if (league.StartingRank < 0 || __builtin_add_overflow(maxStageNo_, league.StartingRank, &maxStageNo_))
      cells.fail("starting_rank", "isn't a number of stages");
  });
  read(PVP_REWARD, pvpRewards_, firstWins);
  read(DUEL_RANKING_REWARD, duelRewards_, firstWins);
  read(MILITARY_RANK, ranks_, available | firstWins);
}

const LeagueData* LeagueTables::GetLeague(int32 totalRank) const {
  return leagues_.rows().first([&](auto& league) { return (totalRank -= league.StartingRank) < 0; });
}
