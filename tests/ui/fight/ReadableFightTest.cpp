#include <set>

#include "app/Popup.h"
#include "battle/Battle.h"
#include "battle/Soldier.h"
#include "engine/widgets/Label.h"
#include "player/PlayerAccess.h"
#include "support/RunningGame.h"
#include "widgets/FloatingTexts.h"
#include "widgets/RisingNumber.h"

namespace {

std::vector<const RisingNumber*> numbersInSight() {
  std::vector<const RisingNumber*> found;
  for (const Node* node : Popup::canvasNearest().children())
    if (auto* number = node->get<RisingNumber>(); number && number->box()) found.push_back(number);
  return found;
}

TEST(ReadableFight, numbersKeepApartAndOffTheButtonsHoweverManyBlowsFall) {
  RunningGame game("--account max");
  game.arrive();
  std::size_t most = 0;
  auto look = [&] {
    const auto numbers = numbersInSight();
    most = std::max(most, numbers.size());
    for (const RisingNumber* number : numbers) {
      const Rect box = *number->box();
      EXPECT_LE(std::max(-box.x, box.x + box.w), 410);
      for (const RisingNumber* other : numbers) {
        const Rect shared = box.intersect(*other->box());
        EXPECT_TRUE(other == number || shared.w < 0.1f || shared.h < 0.1f);
      }
    }
    return testing::Test::HasFailure();
  };
  for (const char* mode : {"HUNTING", "RAID"}) {
    game->startBattle(Script::battleMode(mode));
    game->comes(look, 12);
  }
  EXPECT_GE(most, 3u);
  EXPECT_LE(most, 5u);
}

TEST(ReadableFight, aboveTheMenuNumbersKeepBetweenItAndTheTopBar) {
  RunningGame game("--account mid");
  game->play("arrive; tap btnMainMenu; wait 2");
  auto edgeOf = [&](const char* widget, float side) {
    const Node& node = game->await(widget);
    return node.canvasPosition().y + side * node.size().y / 2;
  };
  const float floor = edgeOf("UIMainMenu/Sheet", 1), ceiling = edgeOf("uiTopFrame", -1);
  int seen = 0;
  game->comes(
      [&] {
        for (const RisingNumber* number : numbersInSight()) {
          ++seen;
          EXPECT_GE(number->box()->y, floor);
          EXPECT_LE(number->box()->y + number->box()->h, ceiling);
        }
        return testing::Test::HasFailure();
      },
      15);
  EXPECT_GT(seen, 0);
}

TEST(AdBuff, strengthensTheHeroExactlyAsLongAsItRuns) {
  RunningGame game("--account mid");
  game.arrive();
  auto damage = [] { return Battle::Instance->GetCharacter()->BattleParam().Damage; };
  const double without = damage();
  player().ApplyAdBuff(1);
  store().UpdateItemExpiredTime(ItemType::ADS_BUFF, 1, serverTime().addSeconds(1));
  game->wait(0.9);
  EXPECT_GT(damage(), without);
  game->wait(0.2);
  EXPECT_EQ(damage(), without);
}

TEST(ReadableFight, soldiersDontStandBeforeTheHero) {
  RunningGame game("--account max");
  game.arrive();
  const Battle& battle = *Battle::Instance;
  const BattleUnit& hero = *battle.GetCharacter();
  ASSERT_GT(battle.GetTerritorySoldierCount(), 0);
  float nearest = 10;
  game->comes(
      [&] {
        for (const BattleUnit* unit : battle.units(BattleTag::Character))
          if (unit != &hero)
            nearest = std::min(
                nearest, (dynamic_cast<const Character&>(*unit).SeenAt() - hero.getCenterPos()).length());
        return false;
      },
      60);
  EXPECT_GT(nearest, 1);
}

TEST(ReadableFight, ofTooManyNumbersAtOnceTheLargestIsSeenAndNoneTwice) {
  RunningGame game("--account new");
  game->play("arrive; battle LEAGUE; await DuelStart");
  for (double damage : {1, 2, 3, 4, 5, 6, 90, 90, 7})
    ShowDamageTextAtWorld(damage, {200, 200}, DamageType::DAMAGE);
  game->wait(0.1);
  std::multiset<std::string> seen;
  for (const RisingNumber* number : numbersInSight()) seen.insert(number->node().get<Label>()->text());
  EXPECT_EQ(seen, (std::multiset<std::string>{"6", "7", "90"}));
}

TEST(ReadableFight, whoOnlyWatchesComesToNoHarm) {
  RunningGame game("--account new");
  game->play("arrive; wait 60");
  const Battle& battle = *Battle::Instance;
  EXPECT_GT(battle.NumberOfMonsterKills(), 42) << "enough for the first quest";
  EXPECT_EQ(battle.GetCharacter()->TotalDamageReceived, 0);
}

TEST(Joystick, steersTheHeroWhileAFingerIsAsideAndKeepsHimInSight) {
  RunningGame game("--account mid");
  game.arrive();
  const Battle& battle = *Battle::Instance;
  Soldier& hero = *battle.GetCharacter();
  for (float way : {-1.f, 1.f}) {
    const float before = hero.getCenterPos().x;
    game->drag("Joystick", {way * 100, 0}, 1);
    EXPECT_GT(way * (hero.getCenterPos().x - before), 2);
    EXPECT_FALSE(hero.ManualMove());
  }

  auto enter = [&](BattleContentsType mode) {
    game->startBattle(mode);
    ASSERT_TRUE(game->comes([&] { return battle.BattleContentsType() == mode && battle.InBattle(); }));
  };
  enter(BattleContentsType::DUNGEON);
  game->drag("Joystick", {-100, 0}, 3);
  EXPECT_NEAR(battle.onCanvas(hero.getCenterPos()).x, -440, 30);

  enter(BattleContentsType::DEFENSIVE_BATTLE);
  const float post = hero.getCenterPos().x;
  game->drag("Joystick", {100, 0}, 1);
  EXPECT_EQ(hero.getCenterPos().x, post);

  hero.SetDamage({.damage = 1e100});
  game->drag("Joystick", {100, 0});
  EXPECT_TRUE(hero.IsDied());
}

}  // namespace
