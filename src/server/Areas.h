// The areas of the game that need a server. An area registers handlers for its requests, listens to the
// world's events, and keeps the data that nobody else needs. To add an area, write its file, which
// includes this one and World.h, and add a line here and in Areas.cpp.
#pragma once

#include <memory>
#include <vector>

class World;

class Area {
 public:
  virtual ~Area() = default;
};

std::vector<std::unique_ptr<Area>> makeAreas(World& world);

using NewArea = std::unique_ptr<Area>;
NewArea makeAccountArea(World& world);    // logins, names, states
NewArea makeShopArea(World& world);       // coupons and purchases
NewArea makeLotteryArea(World& world);    // tickets and the daily draw
NewArea makeEventArea(World& world);      // the festival: its seasons, and the prize draw
NewArea makeMailArea(World& world);       // the mailbox
NewArea makeChatArea(World& world);       // chat and reports
NewArea makeRankingArea(World& world);    // rankings of players
NewArea makeDuelArea(World& world);       // the ladder of duels
NewArea makeChallengeArea(World& world);  // raids and the tower
NewArea makeWorldBossArea(World& world);  // the boss that all players share
NewArea makeGuildArea(World& world);      // founding, joining and running a guild
NewArea makeGuildListArea(World& world);  // finding guilds, and their rankings
NewArea makeAssaultArea(World& world);    // duels between guilds
NewArea makeRelicWarArea(World& world);   // the weekly fight of the guilds for relics
NewArea makeExtrasArea(World& world);     // what the seeded players do in their guilds
