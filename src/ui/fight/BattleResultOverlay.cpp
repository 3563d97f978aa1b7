/*
 * Shows the title that fits the result, plays an effect on a win, and adds the winning streak if
 * it is long enough.
 */
#include "ui/fight/BattleResultOverlay.h"

#include "app/DataGame.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "widgets/ItemSlot.h"

void BattleResultOverlay::SetData(BattleResult result) {
  const Battle& battle = *Battle::Instance;
  // Continuous battles hold the banner for 0.9 seconds instead of 1.4.
  motion_.restart(node(), 1).popIn().hold(battle.ContinuousBattleMode() ? 0.9 : 1.4).leave(0.3);
  victoryTitle->setActive(result == BattleResult::WIN);
  defeatTitle->setActive(result == BattleResult::LOSE);
  drawTitle->setActive(result == BattleResult::DRAW);
  if (result == BattleResult::WIN) CreateEffectFromObjectPool(*victoryEffect, "UIEffect/UI_eff_win", 2.2);
  const int wins = battle.NumberOfConsecutiveWins;
  // A streak counts from three wins; below that, the text is emptied too.
  streak->setActive(wins >= 3);
  consecutiveVictoryMessage->setText(wins >= 3 ? GetText("TEXT_CONSECUTIVE_KILL_MESSAGE", wins) : "");
}

COMPONENT(BattleResultOverlay)
