#include "workshop/Autoplayer.h"

#include <algorithm>

#include "base/Pick.h"
#include "battle/Battle.h"
#include "engine/widgets/Button.h"
#include "player/growth/TrainingLine.h"
#include "player/quests/QuestState.h"
#include "ui/guide/TutorialWays.h"
#include "ui/main/Navigation.h"
#include "widgets/RedDot.h"
#include "workshop/Inspection.h"

namespace {

int32 currentQuest() { return static_cast<int32>(player().GetCurrentTutorialQuestId()); }
int64 playedSeconds() { return player().getAchievementRepeatCount(AchievementDataId::PERMANENT_PLAY_TIME); }

bool serves(const Habit& habit, const AchievementData& quest) {
  return std::ranges::count(habit.quests, quest.QuestType) > 0;
}

int64 progressOf(const AchievementData& quest) {
  return player().getAchievementRepeatCount(static_cast<AchievementDataId>(quest.Id));
}

bool canPress(const Node& node) {
  const auto* button = node.below<Button>();
  return !button || button->interactable();
}

bool isHunting() { return Battle::Instance->BattleContentsType() == BattleContentsType::HUNTING; }

// While the hero trains, the page with the trainings shows the time left.
bool isTraining() {
  for (int32 id = 1; id <= tables().GetTrainingInfoDataCount(); ++id)
    if (TrainingLine(tables().GetTrainingInfoData(id)).isRunning()) return true;
  return false;
}

}  // namespace

void Autoplayer::play() {
  // Seconds after which the player looks at everything again.
  constexpr int64 longSitting = 20 * 60;
  constexpr double shortestHunt = 45, longestHunt = 180;
  // Seconds of a long hunt, about once a day, so that the game can measure how fast the hero kills.
  constexpr double lazyHunt = 11 * 60;
  constexpr int looksADay = 6;
  script_.reachFight();
  whims_.reseed(static_cast<uint64>(playedSeconds()));
  for (int64 lookedAround = -longSitting; !hand_.isOver();) {
    doQuests();
    noteQuest();
    hand_.spend("RankerChallenge/frameCompleted");
    const bool looksAround = playedSeconds() - lookedAround >= longSitting;
    if (looksAround) {
      followHabits(Habit::Sitting);
      lookedAround = playedSeconds();
    }
    if (!savesForGuide()) spendDiamonds();
    followHabits(Habit::Round);
    if (looksAround) {
      followHabits(Habit::Reward);
      doQuests();
      noteDots();
    }
    climb();
    const auto played = static_cast<double>(playedSeconds());
    const bool isLazy = looksAround && played > longSitting * looksADay && whims_.chance(1.0 / looksADay);
    hunt(isLazy ? lazyHunt : std::clamp(played / 10, shortestHunt, longestHunt));
    logInfo("autoplay: minute {}, stage {}, level {}, power {:.0f}, diamonds {}, quest {}",
            playedSeconds() / 60, account().MaxStageNo, player().GetMainHero()->Level,
            Battle::Instance->TotalBattlePower, account().Diamond, currentQuest());
  }
}

void Autoplayer::obey() {
  constexpr double untilHandComes = 3;  // it stays away while the cards of a draw turn over
  constexpr double betweenTries = 30;
  script_.reachFight();
  const Subscription results = Player::OnBattleResult.subscribe([this](BattleResult result, auto...) {
    ++diary_.fights;
    diary_.defeats = result == BattleResult::WIN ? 0 : diary_.defeats + 1;
    if (diary_.defeats <= diary_.mostDefeats) return;
    diary_.mostDefeats = diary_.defeats;
    logInfo("autoplay: {} defeats in a row, quest {}", diary_.defeats, currentQuest());
  });
  auto seesHand = [this] { return hand_.isOver() || hand_.sees(Script::guidePointer); };
  for (; !hand_.isOver(); noteStandstill()) {
    const AchievementData* quest = tables().GetAchievementData(currentQuest(), 0);
    const bool isClimbing = quest && needsStages(*quest) && isRunning(quest->Id);
    if (!allowsMenus(Battle::Instance->BattleContentsType())) hand_.fight();
    if (script_.comes(seesHand, untilHandComes)) {
      followHand();
    } else if (hand_.answer()) {
      // The guide's hand leaves questions to the player.
    } else if (isClimbing) {
      hand_.goHome();
      hand_.wait(1);
    } else if (!doQuest()) {
      // Victories in the league bring diamonds, and the hunt brings gold and materials.
      if (hand_.told == GetText("TEXT_NOTIFICATION_NOT_ENOUGH_DIAMOND"))
        hand_.wait(betweenTries);
      else
        hunt(betweenTries);
    }
  }
}

void Autoplayer::followHand() {
  constexpr double longHold = 3;
  const Node* pointer = script_.find(Script::guidePointer);
  if (!pointer || pointer->find("patience")->shown()) return hand_.wait(longHold);
  const TouchArea* widget = pointer->engine().input.answering(pointer->canvasPosition());
  auto isDone = [id = currentQuest(), before = isRunning(currentQuest())] { return isRunning(id) != before; };
  hand_.doUntil(isDone, [&] {
    if (widget) hand_.tap(widget->node(), longHold);
  });
  hand_.wait(1);  // the guide's hand needs a moment to move on
}

void Autoplayer::doQuests() {
  while (!hand_.isOver() && doQuest()) {
  }
}

bool Autoplayer::doQuest() {
  hand_.goHome();
  hand_.told.clear();
  const int32 id = currentQuest();
  const AchievementData* quest = tables().GetAchievementData(id, 0);
  if (!quest || player().IsTutorialQuestFinished()) return false;
  auto isDone = [&] { return isReached(id) || currentQuest() != id; };

  // Taps alone can't complete quests for stages, kills or the player's name, so only habits help with them.
  // For all other quests, followGuide() is tried first.
  using enum TutorialQuestType;
  const bool isTask =
      quest->QuestType != NONE && quest->QuestType != KILL_MONSTER && quest->QuestType != MY_INFO;
  hand_.doUntil(isDone, [&] {
    if (isTask && followGuide(*quest)) return;
    for (const Habit& habit : habits())
      if (!isDone() && serves(habit, *quest)) habit.follow(hand_);
  });

  hand_.goHome();
  if (isReached(id)) hand_.press("TutorialQuest");
  return currentQuest() != id || player().IsTutorialQuestFinished();
}

// Taps the widgets on the way to the quest, even if the guide's hand is hidden. Returns false if there is no
// next step, or if it can't be tapped.
bool Autoplayer::followGuide(const AchievementData& quest) {
  constexpr int mostInVain = 12;  // taps without an effect
  constexpr double longHold = 3;
  for (int inVain = 0; inVain < mostInVain && !hand_.hasEnough(); ++inVain) {
    const int64 before = progressOf(quest);
    const Node* step = nextStepOf(quest);
    if (!step && !hand_.answer()) return false;
    if (step && !hand_.tap(*step, longHold) && !hand_.answer()) {
      if (!canPress(*step)) return true;  // the price can't be paid
      if (PopupManager::Instance->GetPopupCount() < 2) return false;
      script_.play("back");  // the result of a draw covers the next draw
    }
    if (progressOf(quest) > before) inVain = 0;
  }
  return true;
}

// Whether the player saves diamonds for the guide's quest, which may cost more than they earn in an hour.
bool Autoplayer::savesForGuide() const {
  constexpr int64 largestPrice = 20'000;
  const AchievementData* quest = tables().GetAchievementData(currentQuest(), 0);
  if (!quest || !isRunning(quest->Id) || account().Diamond > largestPrice) return false;
  auto isAskedFor = [&](const Habit& habit) { return habit.share > 0 && serves(habit, *quest); };
  return quest->QuestType == TutorialQuestType::PET || std::ranges::any_of(habits(), isAskedFor);
}

std::string Autoplayer::describe(const AchievementData& quest) const {
  return fmt::format("quest {} ({}) at {} of {}, stage {}: {}", quest.Id, nameOf(quest.QuestType),
                     progressOf(quest), quest.RepeatCount, account().MaxStageNo,
                     quest.TargetCount > 0 ? fmt::format("it asks for stage {}", quest.TargetCount)
                                           : fmt::format("the game says \"{}\"", hand_.told));
}

// Logs quests that weren't completed in a day, with the game's own message about them.
void Autoplayer::noteQuest() {
  const AchievementData* quest = tables().GetAchievementData(currentQuest(), 0);
  if (!quest || player().IsTutorialQuestFinished()) return;
  if (std::exchange(diary_.quest, quest->Id) != quest->Id) {
    diary_.since = serverTime();
    diary_.complained = false;
  }
  if (diary_.complained || serverTime().secondsSince(diary_.since) < Diary::longest) return;
  diary_.complained = true;
  logWarning("not completed in a day: {}", describe(*quest));
}

void Autoplayer::noteStandstill() {
  constexpr int64 longest = 20 * 60;
  const AchievementData* quest = tables().GetAchievementData(currentQuest(), 0);
  if (!quest || player().IsTutorialQuestFinished()) return;
  const Diary::Progress now{quest->Id, progressOf(*quest), needsStages(*quest) ? diary_.fights : 0};
  if (now.quest != diary_.progress.quest)
    logInfo("autoplay: minute {}, level {}, diamonds {}, {}", playedSeconds() / 60,
            player().GetMainHero()->Level, account().Diamond, describe(*quest));
  const bool saysWhy = hand_.sees(fmt::format("{}/patience", Script::guidePointer)) ||
                       (quest->QuestType == TutorialQuestType::TRAINING && isTraining());
  if (std::exchange(diary_.progress, now) != now || saysWhy) diary_.progressAt = playedSeconds();
  if (playedSeconds() - diary_.progressAt < longest) return;
  diary_.progressAt = playedSeconds();
  logError("no progress for 20 minutes, and the screen doesn't say why: {}", describe(*quest));
}

// Notes the red dots on the main screen and in the menus.
void Autoplayer::noteDots() {
  constexpr std::string_view menus[] = {"",
                                        "btnMainMenu menuObjList/GROWTH",
                                        "btnMainMenu menuObjList/EQUIPMENT",
                                        "btnMainMenu menuObjList/SKILL",
                                        "btnMainMenu menuObjList/AWAKENING",
                                        "btnShop",
                                        "btnChallenge",
                                        "btnGuild",
                                        "btnContents",
                                        "btnEvent",
                                        "btnTerritory"};
  std::map<std::string, Diary::Dot> seen;
  for (std::string_view menu : menus) {
    if (!hand_.go(menu)) continue;
    hand_.wait(1);
    PopupManager::Instance->engine().root().eachBelow<RedDot>([&](const RedDot& dot) {
      const TouchArea* button = TouchArea::nearest<TouchArea>(&dot.node());
      const bool isRed = dot.node().blueprint->attribute("sprite") == "UI_Kit/Dot_Red";
      if (!isRed || !dot.isLit() || !button || !placeToTouch(*button)) return;
      auto note = [&](const std::string& name, bool isFlag) {
        const auto before = diary_.dots.find(name);
        seen[name] = before == diary_.dots.end() ? Diary::Dot{isFlag, serverTime()} : before->second;
      };
      for (const std::string& flag : dot.flags())
        if (RedDot::isUp(flag)) note(flag, true);
      if (dot.flags().empty())
        note(fmt::format("{}{}{}", menu, menu.empty() ? "" : " ", button->node().name), false);
    });
  }
  hand_.goHome();
  if (!hand_.isOver()) diary_.dots = std::move(seen);
}

// Forgets dots that have gone out: if they come back, they mark something new.
void Autoplayer::forgetDots() {
  std::erase_if(diary_.dots, [](const auto& entry) {
    const auto& [name, dot] = entry;
    return dot.isFlag && !RedDot::isUp(name);
  });
}

std::vector<std::string> Diary::stubbornDots() const {
  std::vector<std::string> names;
  for (const auto& [name, dot] : dots)
    if (serverTime().secondsSince(dot.since) >= longest) names.push_back(name);
  return names;
}

// Follows all habits of this kind. Skips habits of the kind Round that help with the guide's current quest,
// because doQuest() has already worked on that quest.
void Autoplayer::followHabits(Habit::When when) {
  for (const Habit& habit : habits()) {
    const AchievementData* quest = tables().GetAchievementData(currentQuest(), 0);
    if (habit.when != when || (when == Habit::Round && quest && serves(habit, *quest))) continue;
    habit.follow(hand_);
    forgetDots();
  }
}

// Spends up to half of the diamonds on one thing, then up to half of the rest on another, and so on. Some are
// kept for the guide's next quests.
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
  constexpr int betweenQuests = 20;  // seconds
  if (diary_.pacemaker) return diary_.pacemaker->climb(script_, hand_);
  if (!hand_.go("btnLeagueBattle")) return;
  bool lost = false;
  const Subscription results = Player::OnBattleResult.subscribe(
      [&](BattleResult result, auto...) { lost = result != BattleResult::WIN; });
  int64 lastWin = playedSeconds();
  int sinceQuest = 0;
  for (int32 best = 0; !lost && !hand_.isOver() && playedSeconds() - lastWin < longestFight; hand_.wait(1)) {
    hand_.goHome();
    hand_.tap("popupBattleMode/battleStartBtn");  // needed if fights don't start automatically
    if (best < account().MaxStageNo) lastWin = playedSeconds();
    best = account().MaxStageNo;
    if (++sinceQuest % betweenQuests == 0) doQuests();  // during the fight
  }
}

void Autoplayer::hunt(double seconds) {
  for (; seconds > 0 && !hand_.isOver(); --seconds) {
    hand_.goHome();
    if (!isHunting() && !hand_.tap("popupBattleMode/huntingBtn")) hand_.tap("btnGoHunting");
    hand_.wait(1);
  }
}
