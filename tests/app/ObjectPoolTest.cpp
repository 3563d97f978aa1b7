#include <gtest/gtest.h>

#include "app/ParticleEffectManager.h"
#include "support/SmallGame.h"

namespace {

struct PoolGame : SmallGame {
  PoolGame() : SmallGame("<template name='Coin' at='3,4' size='10,10'/>") {
    frames();
    pool.CreatePool("Coin", 3);
    frames(3);
  }
  Lease take(Node& parent) { return pool.GetObject("Coin", parent); }

  ObjectPool& pool = add<ObjectPool>();
  Node& user = engine.scene().addChild("user");
};

TEST(ObjectPool, handsOutInTurnAndNeverGrows) {
  PoolGame game;
  Lease first = game.take(game.user), second = game.take(game.user), third = game.take(game.user);
  EXPECT_FALSE(game.take(game.user));
  first->position = {100, 0};
  first->scale = {0, -2};
  Node* coin = first.get();
  second.end();
  first.end();
  third.end();
  game.take(game.user);
  Lease again = game.take(game.user);
  EXPECT_EQ(again.get(), coin);
  EXPECT_EQ(again->position, (Vec2{3, 4}));
  EXPECT_EQ(again->scale, (Vec2{1, 1}));
  EXPECT_TRUE(again->shown());
}

TEST(ObjectPool, reportsAPoolThatDoesNotExistButNoneThatIsEmpty) {
  PoolGame game;
  for (int coins = 0; coins < 3; ++coins) game.take(game.user);
  std::vector<std::string> errors;
  LogCapture capture([&](LogLevel, std::string_view line) { errors.emplace_back(line); });
  EXPECT_FALSE(game.take(game.user));
  EXPECT_TRUE(errors.empty());
  EXPECT_FALSE(game.pool.GetObject("Gem", game.user));
  EXPECT_EQ(errors, std::vector<std::string>{"there is no pool of Gem"});
}

TEST(ObjectPool, takesBackOnceForEachUse) {
  PoolGame game;
  Lease lease = game.take(game.user);
  Node* coin = lease.get();
  lease.endAfter(0.2);
  lease.end();
  game.pool.ReleaseObject(coin);
  EXPECT_EQ(game.pool.GetPoolCount("Coin"), 3);
  game.take(game.user), game.take(game.user);
  Lease next = game.take(game.user);
  ASSERT_EQ(next.get(), coin);
  game.frames(10);  // the timer of the earlier use doesn't end the new one
  EXPECT_TRUE(next);
  EXPECT_FALSE(lease);
}

TEST(ObjectPool, takesBackLaterEvenWhenTheWaitIsNothing) {
  PoolGame game;
  Lease lease = game.take(game.user).endAfter(0);
  EXPECT_TRUE(lease);
  game.frames();
  EXPECT_FALSE(lease);
  EXPECT_EQ(game.pool.GetPoolCount("Coin"), 3);
}

TEST(ObjectPool, losesNothingToParentsThatGo) {
  PoolGame game;
  Lease deep = game.take(game.user.addChild("inner"));
  game.take(game.engine.scene());
  game.user.destroy();
  EXPECT_FALSE(deep);
  game.engine.replaceScene("next");
  game.frames();
  EXPECT_EQ(game.pool.GetPoolCount("Coin"), 3);
}

TEST(ObjectPool, endsWithItsUserWhenAskedTo) {
  PoolGame game;
  Lease stays = game.take(game.user), goes = game.take(game.user).endWhenHidden();
  game.user.setActive(false);
  EXPECT_TRUE(stays);
  EXPECT_FALSE(goes);
  game.user.setActive(true);
  EXPECT_EQ(game.user.children().size(), 1u);
  EXPECT_EQ(game.pool.GetPoolCount("Coin"), 2);
}

TEST(ObjectPool, fillsPoolsSideBySide) {
  SmallGame game("<template name='Coin'/><template name='Gem'/>");
  auto& pool = game.add<ObjectPool>();
  game.frames();
  int done = 0;
  pool.CreatePool("Coin", 3, [&] { ++done; });
  pool.CreatePool("Gem", 2, [&] { ++done; });
  pool.CreatePool("Nothing", 20, [&] { ++done; });
  EXPECT_EQ(done, 1);
  game.frames();
  EXPECT_EQ(pool.GetPoolCount("Coin") + pool.GetPoolCount("Gem"), 4);
  game.frames();
  EXPECT_EQ(done, 3);
  pool.CreatePool("Coin", 3, [&] { ++done; });  // the pool is full, so this ends at once
  EXPECT_EQ(done, 4);
  EXPECT_EQ(pool.GetPoolCount("Coin"), 3);
}

TEST(ObjectPool, leavesWhatIsInUseWhenItsPoolIsDeleted) {
  PoolGame game;
  Lease used = game.take(game.user);
  game.pool.DeletePool("Coin");
  EXPECT_FALSE(game.pool.ContainsPool("Coin"));
  EXPECT_FALSE(game.take(game.user));
  EXPECT_TRUE(used);
  used.end();
  EXPECT_FALSE(game.pool.ContainsPool("Coin"));
}

TEST(ParticleEffectManager, takesBackAtOnceLaterAndAtItsEnd) {
  PoolGame game;
  auto& effects = game.add<ParticleEffectManager>();
  auto idle = [&] { return game.pool.GetPoolCount("Coin"); };
  Lease first = effects.CreateEffect("Coin", game.user), second = effects.CreateEffect("Coin", game.user);
  effects.CreateEffect("Coin", game.user);
  EXPECT_FALSE(effects.CreateEffect("Coin", game.user));
  effects.DeleteEffect(first);
  effects.DeleteEffect(second, 0.2);
  EXPECT_EQ(idle(), 1);
  game.frames(10);
  EXPECT_EQ(idle(), 2);
  effects.Release();
  EXPECT_EQ(idle(), 3);
}

}  // namespace
