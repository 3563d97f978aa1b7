#include "ui/fight/LeaguePromotionOverlay.h"

#include "app/GameRules.h"
#include "app/SoundManager.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "widgets/ItemSlot.h"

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
  CreateEffectFromObjectPool(*feathers, "UIEffect/UI_eff_ella", 1.1);
}

COMPONENT(LeaguePromotionOverlay)
