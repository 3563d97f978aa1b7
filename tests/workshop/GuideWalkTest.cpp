// Lets the scripted player complete all quests of the guide. The test gives the stages and goods that this
// takes, and skips a day when a quest can't be completed yet.
#include "battle/Battle.h"
#include "player/quests/QuestState.h"
#include "support/RunningGame.h"
#include "workshop/Autoplayer.h"

namespace {

int32 currentQuest() { return static_cast<int32>(player().GetCurrentTutorialQuestId()); }

int64 progressOf(const AchievementData& quest) {
  return player().getAchievementRepeatCount(static_cast<AchievementDataId>(quest.Id));
}

// Gives plenty of diamonds, gold, materials and experience, so that no quest fails for lack of them.
void grantGoods(RunningGame& game) {
  constexpr double diamonds = 300'000, materials = 5000, levels = 60;
  game->give("DIAMOND", std::max(1.0, diamonds - static_cast<double>(account().Diamond)));
  game->give("GOLD", tables().GetBattleContentsData(account().MaxStageNo + 1).Gold * 1e7);
  for (const char* material : {"ITEM_WILD_ESSENCE", "ITEM_SOUL_STONE", "ITEM_ADVANCED_SOUL_POWDER",
                               "ITEM_REFINING_STONE", "ITEM_SWORD_SHARD"})
    game->give(material, materials);
  store().UpdateMasteryPoint(1, 1);  // on the second page: the first one's points are spent
  const auto hero = player().GetMainHero();
  game->give("EXP", tables().GetLevelTotalEXP(hero->Level + levels) - hero->Exp);
}

// The test grants stages without making the hero stronger, so the hero hunts in the first league. In a long
// hunt, he only kills the last ten monsters. The others are just counted.
void hunt(RunningGame& game, const AchievementData& quest) {
  constexpr int64 seen = 10;
  store().UpdateCurrentLeague(1);
  Battle::Instance->GoHunting();
  player().DoTutorialQuests(TutorialQuestType::KILL_MONSTER,
                            std::max<int64>(0, quest.RepeatCount - seen - progressOf(quest)));
  game->comes([&] { return isReached(quest.Id); }, 300);
}

TEST(GuideWalk, leadsANewPlayerThroughAllQuestsToTheLastReward) {
  constexpr int mostTries = 6;
  RunningGame game;
  game->reachFight();
  Diary diary;
  Autoplayer autoplayer(
      game.game().script(), [] { return false; }, diary);
  while (!player().IsTutorialQuestFinished()) {
    const AchievementData& quest = *tables().GetAchievementData(currentQuest(), 0);
    if (quest.TargetCount > account().MaxStageNo) game->reachStage(static_cast<int32>(quest.TargetCount));
    // Checks the quest itself, because the last tap may take effect after doQuest() has returned.
    auto isOver = [&] { return currentQuest() != quest.Id || player().IsTutorialQuestFinished(); };
    for (int tries = 1; !isOver(); ++tries) {
      ASSERT_LE(tries, mostTries) << "quest " << quest.Id << " (" << nameOf(quest.QuestType) << ") at stage "
                                  << account().MaxStageNo << " stays at " << progressOf(quest) << " of "
                                  << quest.RepeatCount;
      if (quest.QuestType == TutorialQuestType::KILL_MONSTER)
        hunt(game, quest);
      else if (quest.TargetCount == 0)
        grantGoods(game);
      if (!autoplayer.doQuest()) game->away(24);
    }
  }
  EXPECT_TRUE(isRewarded(static_cast<int32>(AchievementDataId::TUTORIAL_ALL_QUEST_FINISHED)));
  game->play("compare");
}

}  // namespace
