#include "player/Rules.h"
#include "start/RunningGame.h"

// At the end the game compares its state with its files and with the server's.
TEST(Autoplayer, reachesTheSecondLeagueInHisFirstHour) {
  RunningGame game("--account new --autoplay --seconds 3600");
  game.game().run();
  EXPECT_GT(account().MaxStageNo, 50);
  EXPECT_GT(static_cast<int32>(player().GetCurrentTutorialQuestId()), 2010);
  EXPECT_EQ(account().AttendanceDay, 1);
}
