#include "start/RunningGame.h"

// From the first start on, with a server of its own: an account is made, and the next start finds it.
TEST(Game, tellsItsStoryOnceToEachPlayer) {
  RunningGame game;
  game->play("scene Prologue");
  game.restart();
  game->play("scene Loading");
  game->comes([&] { return game->scene() != "Loading"; });
  EXPECT_EQ(game->scene(), "Main");
}
