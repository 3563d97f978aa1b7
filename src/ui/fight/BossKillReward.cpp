#include "ui/fight/BossKillReward.h"

#include "engine/Templates.h"
#include "player/Rules.h"

void BossKillReward::shown() {
  int32 stage = account().MaxStageNo;
  title->setText(GetText("TEXT_BOSS_KILL_REWARD", player().GetLeagueRank(stage)));
  int64 diamonds = std::min<int64>(int64{stage} * tables().ruleInt("BOSS_KILL_DIAMOND_REWARD_VALUE"),
                                   tables().ruleInt("BOSS_KILL_MAX_DIAMOND_REWARD_VALUE"));
  rewardValue->setText(GetText("TEXT_DIAMOND_COUNT", diamonds));
  motion_.restart(node(), 0).hold(0.15).fade(1, 0.1).pop(1.2f, 0.1).hold(0.65).leave(0.2);
}

COMPONENT(BossKillReward)
