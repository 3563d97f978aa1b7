#include "ui/main/LeagueOverlays.h"

#include "app/SoundManager.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "player/Rules.h"
#include "widgets/ItemSlot.h"

void BattleResultOverlay::SetData(BattleResult result) {
  victoryTitle->setActive(result == BattleResult::WIN);
  defeatTitle->setActive(result == BattleResult::LOSE);
  drawTitle->setActive(result == BattleResult::DRAW);
  if (result == BattleResult::WIN) CreateEffectFromObjectPool(*victoryEffect, "UIEffect/UI_eff_win", 2.2);
  int wins = Battle::Instance->NumberOfConsecutiveWins;
  consecutiveVictoryMessage->setText(wins >= 3 ? GetText("TEXT_CONSECUTIVE_KILL_MESSAGE", wins) : "");
}

void LeaguePromotionOverlay::SetData(int32 prevStageNo, int32 currentStageNo) {
  const LeagueData* before = tables().GetLeague(prevStageNo);
  const LeagueData* now = tables().GetLeague(currentStageNo);
  if (!before || !now || std::ranges::count(celebrated_, now->DataId)) return node().setActive(false);
  celebrated_.push_back(now->DataId);

  bool newTier = before->League != now->League;
  titleFrame->setActive(newTier);
  if (newTier)
    start(showTitleEffect());
  else
    CreateEffectFromObjectPool(currentLeagueIcon->node(), "UIEffect/MagicCircleBlastYellow", 2.1);
  SoundManager::Instance->PlaySFX("SOUND_SFX_PROMOTION");

  prevLeagueIcon->setSprite("UI_LeagueIcon", before->IconImg);
  currentLeagueIcon->setSprite("UI_LeagueIcon", now->IconImg);
  prevLeagueName->setText(GetText(before->NameAlias));
  currentLeagueName->setText(GetText(now->NameAlias));
  engine().tweens.play().interval(3.2).call([overlay = Weak<Node>(&node())] {
    if (overlay) overlay->setActive(false);
  });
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
  engine().tweens.play().interval(2.2).call([popup = Weak<Node>(&node())] {
    if (popup) popup->setActive(false);
  });
}

COMPONENT(BattleResultOverlay)
COMPONENT(LeaguePromotionOverlay)
COMPONENT(BossKillReward)
