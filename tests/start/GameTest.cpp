#include "battle/Battle.h"
#include "net/Messages.h"
#include "player/Player.h"
#include "records/messages/Connection.h"
#include "support/RunningGame.h"

// The first start, with the game's own server, creates an account and shows the prologue. The next start
// finds the account and leads to the main scene.
TEST(Game, tellsItsStoryOnceToEachPlayer) {
  RunningGame game;
  EXPECT_EQ(game->text("subtitle"), "Keeper of the Throne");
  EXPECT_EQ(game->scene(), "Init");  // before any table is read
  game->play("scene Prologue");
  game.restart();
  game->play("scene Loading");
  game->comes([&] { return game->scene() != "Loading"; });
  EXPECT_EQ(game->scene(), "Main");
}

TEST(Game, leavesNothingToTheNextOne) {
  {
    RunningGame game("--account mid");
    game->play("fight; wait 2");
    EXPECT_TRUE(Player::OnRewardEarned.hasListeners());
  }
  EXPECT_FALSE(Player::Instance || Battle::Instance);
  const AnyEvent* events[] = {&Player::OnRewardEarned, &Application::OnQuit,
                              &received<ConnectSuccessResPacket>(), &failed()};
  for (const AnyEvent* event : events) EXPECT_FALSE(event->hasListeners());
}
