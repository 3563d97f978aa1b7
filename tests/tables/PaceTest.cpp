// The pace of the game, as a model of a player meets it. build/balance-pace shows what is behind a failure.
#include <gtest/gtest.h>

#include "base/Files.h"
#include "pace/Player.h"
#include "tables/TableStore.h"

TEST(Pace, LeadsFromOneGoalToTheNext) {
  constexpr double minute = 60, hour = 60 * minute;
  TableStore store(builtFolder("tables"));
  auto tables = store.load();
  Player player(*tables);
  double lastNews = 0;
  while (player.stage < tables->MaxStageNo()) {
    player.spend();
    double fight = player.fight(player.enemy(player.stage + 1));
    if (fight == never) {
      ASSERT_LT(player.seconds, 1000 * hour) << "He never wins stage " << player.stage + 1;
      player.hunt(std::max(10., player.seconds * .003));
      continue;
    }
    player.win(fight);
    if (player.seconds < hour && !player.opens().empty()) {
      EXPECT_LT(player.seconds - lastNews, 15 * minute) << "until stage " << player.stage;
      lastNews = player.seconds;
    }
    if (player.stage == 50) {
      EXPECT_GT(player.seconds, 20 * minute);
      EXPECT_LT(player.seconds, hour);
    }
    auto canGrow = [](const Growth& one) { return one.next() < never; };
    EXPECT_GT(std::ranges::count_if(player.growth, canGrow), 50) << player.stage;
  }
  EXPECT_GT(player.seconds, 300 * hour);
}
