#include "start/Autoplayer.h"

#include <algorithm>

#include "app/PopupManager.h"
#include "battle/Battle.h"
#include "engine/Button.h"
#include "player/QuestState.h"

namespace {

constexpr double secondsPerTap = 0.3;

bool hasDot(NotificationType kind) { return ContentsNotification::Instance->IsContentsAvailable(kind); }
int32 currentQuest() { return static_cast<int32>(player().GetCurrentTutorialQuestId()); }
bool isHunting() { return Battle::Instance->BattleContentsType() == BattleContentsType::HUNTING; }

}  // namespace

void Autoplayer::play() {
  script_.reachFight();
  while (!isOver_()) {
    followGuide();
    claim();
    watchAds();
    spend();
    climb();
    hunt(std::clamp(player().PlayInfo.TotalTime / 20.0, 15.0, 120.0));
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
    else if (!answer() && !(isReached(quest) && tap("TutorialQuest")))
      break;
    if (std::exchange(quest, currentQuest()) != quest) taps = 0;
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
  spendIn("GROWTH_LEVEL");
  spendIn("GROWTH_REINFORCEMENT");
  closeWindows();
}

// Evenly on the rows in sight, in large steps first.
void Autoplayer::spendIn(std::string_view tab) {
  constexpr int rows = 4, rounds = 5;
  auto means = [] {
    return std::pair(store().GetHeroStatus(CreatureType::KNIGHT)->StatPoint, account().Gold);
  };
  if (!tap(fmt::format("UIMainMenu/{}", tab))) return;
  for (const char* step : {"x10", "x1"}) {
    tap(fmt::format("UIMainMenu/scaleFactorList/{}", step));
    for (int round = 0; round < rounds; ++round) {
      bool spent = false;
      for (int row = 0; row < rows; ++row) {
        auto [points, gold] = means();
        if (tap(fmt::format("UIMainMenu/upgradeBtn#{}", row)))
          spent |= means().first < points || means().second < gold;
      }
      if (!spent) break;
    }
  }
}

void Autoplayer::climb() {
  constexpr double longestFight = 120;
  auto waitsForHim = [this] { return isOver_() || answer() || script_.find("popupBattleMode"); };
  if (!tap("btnLeagueBattle")) return;
  for (int32 best = -1; !isOver_();) {
    if (!script_.comes(waitsForHim, longestFight)) break;
    if (!script_.find("popupBattleMode")) continue;
    if (std::exchange(best, account().MaxStageNo) == best) break;  // he has lost
    pause(1);
    closeWindows();
    if (!tap("popupBattleMode/battleStartBtn")) break;
  }
  pause(1);
  closeWindows();
  if (!isHunting() && !tap("popupBattleMode/huntingBtn")) tap("btnGoHunting");
}

void Autoplayer::hunt(double seconds) {
  for (; seconds > 0; --seconds) {
    answer();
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
