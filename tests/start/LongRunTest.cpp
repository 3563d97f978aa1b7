#include <malloc.h>

#include <map>

#include "battle/Battle.h"
#include "engine/Engine.h"
#include "player/PlayerAccess.h"
#include "support/RunningGame.h"

namespace {

// Counts the objects that are taken from their pools, by name.
void countLeases(const Node& node, std::map<std::string, int>& leases) {
  if (node.keeper)
    ++leases[node.name.starts_with("Map/") ? "Map" : node.name.starts_with("Pet/") ? "Pet" : node.name];
  for (const Node* child : node.children()) countLeases(*child, leases);
}

double megabytesInUse() {
  struct mallinfo2 heap = mallinfo2();
  return static_cast<double>(heap.uordblks + heap.hblkhd) / 1e6;
}

TEST(LongRun, anHourOfHuntingAndAHundredLeagueFights) {
  RunningGame game("--account mid");
  game->reachFight();
  Battle& battle = *Battle::Instance;

  // Counts the objects when nothing moves any more, always after a fight against the same enemy.
  auto leasesAtRest = [&] {
    game->startBattle(BattleContentsType::DEVILS_WORLD);
    game->reachResult();
    game->wait(30);
    std::map<std::string, int> leases;
    countLeases(battle.engine().root(), leases);
    return leases;
  };
  auto fightAndHunt = [&](bool climbs, int fights, double minutes) {
    battle.SetRankerChallenge(climbs);
    for (int fight = 0; fight < fights; ++fight) {
      if (!battle.ContinuousBattleMode()) battle.GoLeagueBattle();
      game->reachResult();
      ASSERT_EQ(battle.BattleContentsType(), BattleContentsType::LEAGUE);
    }
    game->startBattle(BattleContentsType::HUNTING);
    game->wait(minutes * 60 - 60);
    int kills = 0;
    Subscription killed =
        Battle::OnItemDropped.subscribe([&](ItemType type, auto...) { kills += type == ItemType::GOLD; });
    game->wait(60);
    EXPECT_GT(kills, 10) << "in the last minute";
  };

  // Fields, monsters and windows stay in memory after their first use. The first two rounds load them, so the
  // last round must need nothing new.
  fightAndHunt(true, 40, 10);
  fightAndHunt(false, 10, 10);
  const auto leases = leasesAtRest();
  const double memory = megabytesInUse();
  fightAndHunt(false, 50, 40);
  EXPECT_EQ(leasesAtRest(), leases);
  EXPECT_LT(megabytesInUse(), memory + 5);
}

}  // namespace
