#include "player/PlayerAccess.h"
#include "support/RunningGame.h"

// At the end of the run, the game compares its state with its files and with the server's copy.
TEST(Autoplayer, climbsTheFirstLeagueInHisFirstHour) {
  RunningGame game("--account new --autoplay --seconds 3600");
  game.game().run();
  EXPECT_GT(account().MaxStageNo, 40);  // 47 to 68, depending on the draws
  EXPECT_GT(static_cast<int32>(player().GetCurrentTutorialQuestId()), 2010);
  EXPECT_GT(player().GetMainHero()->Level, 40);
}

// The run logs an error if a quest makes no progress for 20 minutes and the screen doesn't say why.
TEST(Autoplayer, getsThroughTwoHoursWithTheGuideAlone) {
  RunningGame game("--account new --autoplay --obey --seconds 7200");
  game.game().run();
  EXPECT_GT(static_cast<int32>(player().GetCurrentTutorialQuestId()), 2080);
}
