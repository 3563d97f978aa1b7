#include "server/Areas.h"

std::vector<std::unique_ptr<Area>> makeAreas(World& world) {
  std::vector<std::unique_ptr<Area>> areas;
  for (auto make : {makeAccountArea, makeShopArea, makeMailArea, makeChatArea, makeRankingArea, makeDuelArea,
                    makeChallengeArea, makeWorldBossArea, makeGuildArea, makeGuildListArea, makeAssaultArea,
                    makeRelicWarArea, makeExtrasArea, makeLotteryArea, makeEventArea})
    areas.push_back(make(world));
  return areas;
}
