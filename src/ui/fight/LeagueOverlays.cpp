#include "ui/fight/LeagueOverlays.h"

#include "app/GameRules.h"
#include "app/SoundManager.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "player/Rules.h"
#include "widgets/ItemSlot.h"

void BattleResultOverlay::SetData(BattleResult result) {
  const Battle& battle = *Battle::Instance;
  motion_.restart(node(), 1).popIn().hold(battle.ContinuousBattleMode() ? 0.9 : 1.4).leave(0.3);
  victoryTitle->setActive(result == BattleResult::WIN);
  defeatTitle->setActive(result == BattleResult::LOSE);
  drawTitle->setActive(result == BattleResult::DRAW);
  if (result == BattleResult::WIN) CreateEffectFromObjectPool(*victoryEffect, "UIEffect/UI_eff_win", 2.2);
  int wins = battle.NumberOfConsecutiveWins;
  consecutiveVictoryMessage->setText(wins >= 3 ? GetText("TEXT_CONSECUTIVE_KILL_MESSAGE", wins) : "");
}

void LeaguePromotionOverlay::SetData(const LeagueData& before, const LeagueData& now) {
  if (std::ranges::count(celebrated_, now.DataId)) return node().setActive(false);
  celebrated_.push_back(now.DataId);
  motion_.restart(node(), 0).fade(1, 0.1).hold(1.7).leave(0.2);

  bool newTier = before.League != now.League;
  titleFrame->setActive(newTier);
  if (newTier)
    start(showTitleEffect());
  else
    CreateEffectFromObjectPool(currentLeagueIcon->node(), "UIEffect/MagicCircleBlastYellow", 2.1);
  SoundManager::Instance->PlaySFX("SOUND_SFX_PROMOTION");

  prevLeagueIcon->setSprite("UI_LeagueIcon", before.IconImg);
  currentLeagueIcon->setSprite("UI_LeagueIcon", now.IconImg);
  prevLeagueName->setText(GetLeagueName(before.DataId));
  currentLeagueName->setText(GetLeagueName(now.DataId));
}

Routine LeaguePromotionOverlay::showTitleEffect() {
  co_await seconds(0.5);
  CreateEffectFromObjectPool(*titleFrame, "UIEffect/UI_eff_ella", 1.1);
}

void BossKillReward::shown() {
  int32 stage = account().MaxStageNo;
  title->setText(GetText("TEXT_BOSS_KILL_REWARD", player().GetLeagueRank(stage)));
  int64 diamonds = std::min<int64>(int64{stage} * tables().ruleInt("BOSS_KILL_DIAMOND_REWARD_VALUE"),
                                   tables().ruleInt("BOSS_KILL_MAX_DIAMOND_REWARD_VALUE"));
  rewardValue->setText(GetText("TEXT_DIAMOND_COUNT", diamonds));
  motion_.restart(node(), 0).hold(0.15).fade(1, 0.1).pop(1.2f, 0.1).hold(0.65).leave(0.2);
}

COMPONENT(BattleResultOverlay)
COMPONENT(LeaguePromotionOverlay)
COMPONENT(BossKillReward)
