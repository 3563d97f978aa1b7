// The whole guide, by its hand and by taps. Stages and goods are granted, and days are skipped.
#include "player/quests/QuestState.h"
#include "support/RunningGame.h"
#include "workshop/Autoplayer.h"

namespace {

int32 currentQuest() { return static_cast<int32>(player().GetCurrentTutorialQuestId()); }

// As much as a player could have gathered; not what the quest itself is to bring.
void grantGoods(RunningGame& game) {
  constexpr double diamonds = 300'000, materials = 5000, levels = 60;
  game->give("DIAMOND", std::max(1.0, diamonds - static_cast<double>(account().Diamond)));
  game->give("GOLD", tables().GetBattleContentsData(account().MaxStageNo + 1).Gold * 1e7);
  for (const char* material : {"ITEM_WILD_ESSENCE", "ITEM_SOUL_STONE", "ITEM_ADVANCED_SOUL_POWDER",
                               "ITEM_REFINING_STONE", "ITEM_SWORD_SHARD"})
    game->give(material, materials);
  store().UpdateMasteryPoint(0, 1);  // a win of every twentieth stage brings one
  const auto hero = player().GetMainHero();
  game->give("EXP", tables().GetLevelTotalEXP(hero->Level + levels) - hero->Exp);
}

TEST(GuideWalk, leadsANewPlayerThroughAllQuestsToTheLastReward) {
  constexpr int mostTries = 6;
  RunningGame game;
  game->reachFight();
  Autoplayer autoplayer(game.game().script(), [] { return false; });
  while (!player().IsTutorialQuestFinished()) {
    const AchievementData& quest = *tables().GetAchievementData(currentQuest(), 0);
    if (quest.TargetCount > account().MaxStageNo) game->reachStage(static_cast<int32>(quest.TargetCount));
    for (int tries = 1; !autoplayer.doQuest(); ++tries) {
      if (tries == mostTries) {
        ADD_FAILURE() << "quest " << quest.Id << " (" << nameOf(quest.QuestType) << ") at stage "
                      << account().MaxStageNo << " stays at "
                      << player().getAchievementRepeatCount(static_cast<AchievementDataId>(quest.Id))
                      << " of " << quest.RepeatCount;
        player().DoQuest(quest.Id, quest.RepeatCount);  // to see the rest
      }
      ASSERT_LE(tries, mostTries);
      if (quest.QuestType == TutorialQuestType::KILL_MONSTER) {
        // A granted stage brings no strength: he hunts where he began.
        for (Hand hand(game.game().script(), [] { return false; }); hand.press("btnHuntingLeft");)
          hand.wait(2);
        game->comes([&] { return isReached(quest.Id); }, 600);
        continue;
      }
      grantGoods(game);
      if (tries > 1) game->away(24);
    }
  }
  EXPECT_TRUE(isRewarded(static_cast<int32>(AchievementDataId::TUTORIAL_ALL_QUEST_FINISHED)));
  game->play("compare");
}

}  // namespace
