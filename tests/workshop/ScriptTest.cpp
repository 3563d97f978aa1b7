#include "player/PlayerAccess.h"
#include "support/RunningGame.h"
#include "tables/CommonData.h"

TEST(Script, aSeedRepeatsARunAndAnotherSeedDoesNot) {
  auto hunt = [](const std::string& seed) {
    RunningGame game("--account mid --seed " + seed);
    game->play("arrive; wait 5");
    return std::tuple(account().Gold, store().GetEquippedHero(CreatureType::KNIGHT)->Exp, chance().unit());
  };
  const auto first = hunt("7");
  EXPECT_EQ(hunt("7"), first);
  EXPECT_NE(std::get<2>(hunt("8")), std::get<2>(first));
}

TEST(Script, putsAFreshPlayerWhereAStoryBegins) {
  RunningGame game("--account new");
  game->play("server quest new TUTORIAL_DRAW_WEAPON; arrive");
  EXPECT_EQ(player().GetCurrentTutorialQuestId(), AchievementDataId::TUTORIAL_DRAW_WEAPON);
  EXPECT_GT(account().MaxStageNo, 0) << "a quest before it asks for a stage";

  const int64 diamonds = account().Diamond;
  game->play("stage 120; give DIAMOND 500; give ITEM_WILD_ESSENCE 7");
  EXPECT_EQ(account().MaxStageNo, 120);
  EXPECT_EQ(account().Diamond, diamonds + 500);
  EXPECT_EQ(player().GetItemCount(tables().GetGroceryData("ITEM_WILD_ESSENCE")->Id), 7);
  EXPECT_THROW(game->play("give NOTHING 1"), std::runtime_error);

  const DateTime left = serverTime();
  game->play("away 3; wait 20; compare");
  EXPECT_NEAR(serverTime().secondsSince(left), 3 * 3600, 60);
}
