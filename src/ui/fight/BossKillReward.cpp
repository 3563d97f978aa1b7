#include "ui/fight/BossKillReward.h"

#include "engine/Templates.h"
#include "player/PlayerAccess.h"

namespace {

std::string rankText() {
  return GetText("TEXT_BOSS_KILL_REWARD", player().GetLeagueRank(account().MaxStageNo));
}

std::string diamondsText() {
  return GetText(
      "TEXT_DIAMOND_COUNT",
      std::min<int64>(int64{account().MaxStageNo} * tables().ruleInt("BOSS_KILL_DIAMOND_REWARD_VALUE"),
                      tables().ruleInt("BOSS_KILL_MAX_DIAMOND_REWARD_VALUE")));
}

}  // namespace

// The league continues behind an open window, where the banner would cover the window's text. So a toast is
// shown instead.
void BossKillReward::Show() {
  if (PopupManager::Instance->GetPopupCount() > 0)
    notice(rankText() + " " + diamondsText());
  else
    PopupManager::Instance->ShowPopup<BossKillReward>("BossKillReward");
}

void BossKillReward::shown() {
  title->setText(rankText());
  rewardValue->setText(diamondsText());
  motion_.restart(node(), 0).hold(0.15).fade(1, 0.1).pop(1.2f, 0.1).hold(0.65).leave(0.2);
}

COMPONENT(BossKillReward)
