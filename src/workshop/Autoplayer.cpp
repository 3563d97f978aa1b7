#include "workshop/Autoplayer.h"

#include <algorithm>

#include "app/PopupManager.h"
#include "battle/Battle.h"
#include "engine/widgets/Button.h"
#include "player/quests/QuestState.h"
#include "workshop/GrowthByRules.h"

namespace {

constexpr double secondsPerTap = 0.3;

bool hasDot(NotificationType kind) { return ContentsNotification::Instance->IsContentsAvailable(kind); }
int32 currentQuest() { return static_cast<int32>(player().GetCurrentTutorialQuestId()); }
double playedSeconds() {
  return static_cast<double>(player().getAchievementRepeatCount(AchievementDataId::PERMANENT_PLAY_TIME));
}
bool isHunting() { return Battle::Instance->BattleContentsType() == BattleContentsType::HUNTING; }

}  // namespace

void Autoplayer::play() {
  script_.reachFight();
  while (!isOver_()) {
    followGuide();
    claim();
    watchAds();
    spend();
    if (!isOver_()) growByRules();
    climb();
    hunt(std::clamp(playedSeconds() / 10, 45.0, 180.0));
    logInfo("autoplay: minute {:.1f}, stage {}, level {}, power {:.0f}, quest {}", playedSeconds() / 60,
            account().MaxStageNo, player().GetMainHero()->Level, Battle::Instance->TotalBattlePower,
            currentQuest());
  }
}

void Autoplayer::followGuide() {
  constexpr int patience = 40;  // taps for one quest
  closeWindows();
  int32 quest = currentQuest();
  for (int taps = 0; quest != hopelessQuest_ && !isOver_(); ++taps) {
    pause(secondsPerTap);
    if (script_.find(Script::guidePointer))
      script_.play("follow");
    else if (!answer())
      break;
    if (quest != currentQuest()) taps = 0;
    quest = currentQuest();
    if (taps == patience) hopelessQuest_ = quest;
  }
  closeWindows();
}

void Autoplayer::claim() {
  using enum NotificationType;
  if (hasDot(MAIL_REMAINED) && tap("btnMailbox")) {
    tap("MailPopup/btnGetAll");
    tap("MailPopup/btnGet");  // buffs are taken one by one
    closeWindows();
  }
  int tab = 0;
  for (auto dot :
       {ACHIEVEMENT_DAILY_COMPLETED, ACHIEVEMENT_REPEAT_COMPLETED, ACHIEVEMENT_PERMANENT_COMPLETED}) {
    if (hasDot(dot) && tap("btnAchievement")) {
      tap(fmt::format("AchievementPopup/menuList/Tab#{}", tab));
      tap("AchievementPopup/btnGetAll");
      closeWindows();
    }
    ++tab;
  }
  if (isReached(currentQuest())) tap("TutorialQuest");
  if (script_.find("RankerChallenge/frameCompleted")) tap("RankerChallenge");
}

void Autoplayer::watchAds() {
  if (!hasDot(NotificationType::BUFF_ADS_READY) || !tap("btnBuffItem")) return;
  for (const AdBuffData& buff : tables().GetAdBuffDatas())
    if (!player().AdBuffActivated(buff.Id) && tap(fmt::format("BuffItemPopup/Button_Show#{}", buff.Id - 1)))
      script_.comes([this] { return isOver_() || !script_.find("RewardedAd"); });
  closeWindows();
}

void Autoplayer::spend() {
  using enum NotificationType;
  if (!(hasDot(HERO_SP_REMAINED) || hasDot(HERO_ENHANCEMENT_AVAILABLE)) || !tap("btnMainMenu")) return;
  tap("UIMainMenu/GROWTH");
  spendIn(
      "GROWTH_LEVEL", [] { return store().GetHeroStatus(CreatureType::KNIGHT)->StatPoint; }, nextStat_);
  spendIn(
      "GROWTH_REINFORCEMENT", [] { return account().Gold; }, nextAbility_);
  closeWindows();
}

// On the rows in sight, one after the other, and in tens when there is plenty.
void Autoplayer::spendIn(std::string_view tab, const std::function<double()>& means, int& row) {
  constexpr int mostTaps = 24;
  // The first quests ask for a little of everything; after them damage and hit points pay best.
  const int rows = currentQuest() <= static_cast<int32>(AchievementDataId::TUTORIAL_LEVEL_LUCK) ? 4 : 2;
  row %= rows;
  if (!tap(fmt::format("UIMainMenu/{}", tab))) return;
  tap("UIMainMenu/scaleFactorList/x1");
  for (int taps = 0, inVain = 0; taps < mostTaps && inVain < rows; ++taps, row = (row + 1) % rows) {
    if (taps == 8) tap("UIMainMenu/scaleFactorList/x10");
    double before = means();
    bool spent = tap(fmt::format("UIMainMenu/upgradeBtn#{}", row)) && means() < before;
    inVain = spent ? 0 : inVain + 1;
  }
  tap("UIMainMenu/scaleFactorList/x1");
}

void Autoplayer::climb() {
  constexpr double longestFight = 120;
  if (!tap("btnLeagueBattle")) return;
  bool lost = false;
  const Subscription results = Player::OnBattleResult.subscribe(
      [&](BattleResult result, auto...) { lost = result != BattleResult::WIN; });
  double lastWin = playedSeconds();
  for (int32 best = 0; !lost && !isOver_() && playedSeconds() - lastWin < longestFight; pause(1)) {
    closeWindows();
    tap("popupBattleMode/battleStartBtn");  // unless fights start by themselves
    if (best < account().MaxStageNo) lastWin = playedSeconds();
    best = account().MaxStageNo;
  }
}

void Autoplayer::hunt(double seconds) {
  for (; seconds > 0; --seconds) {
    closeWindows();
    if (!isHunting() && !tap("popupBattleMode/huntingBtn")) tap("btnGoHunting");
    pause(1);
  }
}

bool Autoplayer::answer() {
  constexpr const char* answers[] = {"DialoguePopup/btnAction",      "OfflineRewardPopup/btnOk",
                                     "WeeklyAttendancePopup/btnGet", "AttendancePopup/btnGet",
                                     "TutorialQuestFinished/btnOk",  "ConfirmPanel/btnConfrim"};
  return std::ranges::any_of(answers, [this](const char* button) { return tap(button); });
}

void Autoplayer::closeWindows() {
  while (!isOver_()) {
    if (answer()) continue;
    if (PopupManager::Instance->GetPopupCount() == 0) return;
    script_.play("back");
  }
}

bool Autoplayer::tap(std::string_view path) {
  const Node* node = script_.find(path);
  if (!node || isOver_() || !script_.isReachable(*node)) return false;
  if (const auto* button = node->get<Button>(); button && !button->interactable()) return false;
  script_.tap(path);
  pause(secondsPerTap);
  return true;
}

void Autoplayer::pause(double seconds) { script_.comes(isOver_, seconds); }
