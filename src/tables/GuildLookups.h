// Functions that look something up in the guild tables, for both the server and the screens.
#pragma once

#include <functional>
#include <vector>

#include "tables/CommonData.h"

// Returns all relics in the order in which the map lists them.
inline std::vector<std::reference_wrapper<const RelicWarData>> allRelics(const CommonData& tables) {
  std::vector<std::reference_wrapper<const RelicWarData>> relics;
  while (const RelicWarData* relic = tables.GetRelicWarDataByIndex(static_cast<int32>(relics.size())))
    relics.emplace_back(*relic);
  return relics;
}

// Returns the points for beating a player at this stage whose guild has this level.
inline int32 assaultPointsFor(const CommonData& tables, int32 guildLevel, int32 stage) {
  const GuildAssaultData* row = tables.GetGuildAssaultData(guildLevel);
  const LeagueData* league = tables.GetLeague(std::min(stage, tables.MaxStageNo()));
  if (!row || !league || league->DataId < 1 || league->DataId > std::ssize(row->LeagueRewardList)) return 0;
  return row->LeagueRewardList[static_cast<std::size_t>(league->DataId - 1)];
}
