#include "ui/fight/BossKillReward.h"

#include "base/NumberText.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"

namespace {

std::string rankText() {
  return GetText("TEXT_BOSS_KILL_REWARD", player().GetLeagueRank(account().MaxStageNo));
}

std::string diamondsText() {
  return GetText("TEXT_DIAMOND_COUNT", ToMoneyString(player().GetBossKillDiamonds()));
}

}  // namespace

// Shows the banner, or a toast if a window is open: the league continues behind open windows, and the banner
// would cover their text.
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
