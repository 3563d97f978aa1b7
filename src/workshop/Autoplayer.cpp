#include "workshop/Autoplayer.h"

#include <algorithm>

#include "base/Pick.h"
#include "battle/Battle.h"
#include "player/quests/QuestState.h"
#include "ui/guide/TutorialWays.h"

namespace {

int32 currentQuest() { return static_cast<int32>(player().GetCurrentTutorialQuestId()); }
int64 playedSeconds() { return player().getAchievementRepeatCount(AchievementDataId::PERMANENT_PLAY_TIME); }
bool isHunting() { return Battle::Instance->BattleContentsType() == BattleContentsType::HUNTING; }

}  // namespace

void Autoplayer::play() {
  constexpr int64 longSitting = 20 * 60;  // seconds after which he looks at everything again
  constexpr double shortestHunt = 45, longestHunt = 180;
  script_.reachFight();
  whims_.reseed(static_cast<uint64>(playedSeconds()));
  for (int64 lookedAround = -longSitting; !hand_.isOver();) {
    while (!hand_.isOver() && doQuest()) {
    }
    hand_.press("RankerChallenge/frameCompleted");
    if (playedSeconds() - lookedAround >= longSitting) {
      followHabits(Habit::Sitting);
      lookedAround = playedSeconds();
    }
    spendDiamonds();
    followHabits(Habit::Round);
    climb();
    hunt(std::clamp(static_cast<double>(playedSeconds()) / 10, shortestHunt, longestHunt));
    logInfo("autoplay: minute {}, stage {}, level {}, power {:.0f}, diamonds {}, quest {}",
            playedSeconds() / 60, account().MaxStageNo, player().GetMainHero()->Level,
            Battle::Instance->TotalBattlePower, account().Diamond, currentQuest());
  }
}

bool Autoplayer::doQuest() {
  hand_.goHome();
  const int32 id = currentQuest();
  const AchievementData* quest = tables().GetAchievementData(id, 0);
  if (!quest || player().IsTutorialQuestFinished()) return false;
  auto isDone = [&] { return isReached(id) || currentQuest() != id; };

  // Stages and monsters come by themselves. He knows the way where the hand no longer points, too.
  const bool isTask =
      quest->QuestType != TutorialQuestType::NONE && quest->QuestType != TutorialQuestType::KILL_MONSTER;
  hand_.doUntil(isDone, [&] {
    if (isTask) followGuide(*quest);
    for (const Habit& habit : habits())
      if (!isDone() && std::ranges::count(habit.quests, quest->QuestType)) habit.follow(hand_);
  });

  hand_.goHome();
  if (isReached(id)) hand_.press("TutorialQuest");
  return currentQuest() != id || player().IsTutorialQuestFinished();
}

void Autoplayer::followGuide(const AchievementData& quest) {
  constexpr int mostInVain = 12;  // taps
  constexpr double longHold = 3;
  auto progress = [id = static_cast<AchievementDataId>(quest.Id)] {
    return player().getAchievementRepeatCount(id);
  };
  for (int inVain = 0; inVain < mostInVain && !hand_.hasEnough(); ++inVain) {
    const int64 before = progress();
    const Node* step = nextStepOf(quest);
    if (!step && !hand_.answer()) return;
    if (step && !hand_.tap(*step, longHold) && !hand_.answer()) {
      if (PopupManager::Instance->GetPopupCount() < 2) return;
      script_.play("back");  // a draw's result lies over the next draw
    }
    if (progress() > before) inVain = 0;
  }
}

void Autoplayer::followHabits(Habit::When when) {
  for (const Habit& habit : habits())
    if (habit.when == when) habit.follow(hand_);
}

// A part of what he has goes to one thing, then to another; some is kept for what the guide may ask next.
void Autoplayer::spendDiamonds() {
  constexpr int64 kept = 1000, smallestSum = 1000;
  constexpr int mostWhims = 6;
  auto shareOf = [](const Habit& habit) { return habit.isOpen() ? habit.share : 0; };
  for (int whim = 0; whim < mostWhims && account().Diamond > kept + smallestSum; ++whim) {
    const Habit* habit = pick(habits(), shareOf, whims_);
    hand_.diamondsKept = std::max(kept, account().Diamond / 2);
    habit->follow(hand_);
  }
  hand_.diamondsKept = 0;
}

void Autoplayer::climb() {
  constexpr int64 longestFight = 120;
  if (!hand_.go("btnLeagueBattle")) return;
  bool lost = false;
  const Subscription results = Player::OnBattleResult.subscribe(
      [&](BattleResult result, auto...) { lost = result != BattleResult::WIN; });
  int64 lastWin = playedSeconds();
  for (int32 best = 0; !lost && !hand_.isOver() && playedSeconds() - lastWin < longestFight; hand_.wait(1)) {
    hand_.goHome();
    hand_.tap("popupBattleMode/battleStartBtn");  // unless fights start by themselves
    if (best < account().MaxStageNo) lastWin = playedSeconds();
    best = account().MaxStageNo;
  }
}

void Autoplayer::hunt(double seconds) {
  for (; seconds > 0 && !hand_.isOver(); --seconds) {
    hand_.goHome();
    if (!isHunting() && !hand_.tap("popupBattleMode/huntingBtn")) hand_.tap("btnGoHunting");
    hand_.wait(1);
  }
}
