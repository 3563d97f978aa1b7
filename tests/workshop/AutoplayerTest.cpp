#include "player/Rules.h"
#include "support/RunningGame.h"

// At the end the game compares its state with its files and with the server's.
TEST(Autoplayer, climbsTheFirstLeagueInHisFirstHour) {
  RunningGame game("--account new --autoplay --seconds 3600");
  game.game().run();
  EXPECT_GT(account().MaxStageNo, 40);  // 47 to 68, as his draws fall
  EXPECT_GT(static_cast<int32>(player().GetCurrentTutorialQuestId()), 2010);
  EXPECT_GT(player().GetMainHero()->Level, 40);
}
