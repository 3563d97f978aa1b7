/*
 * Announces the first place in the player's current league with its name, icon and reward, while
 * one motion times the sound, the effect and the exit.
 */
#include "ui/fight/FirstPlaceRewardOverlay.h"

#include "app/SoundManager.h"
#include "base/NumberText.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "widgets/ItemSlot.h"

void FirstPlaceRewardOverlay::SetData() {
  // Set up first, so the exit doesn't depend on the league row. The effect is attached to the
  // league's icon.
  motion_.restart(node(), 1)
      .hold(1)
      .scale(1.3f, 0.12)
      .call([] { SoundManager::Instance->PlaySFX("SOUND_SFX_FANFARE"); })
      .scale(1, 0.12)
      .call([this] { CreateEffectFromObjectPool(mark->node(), "UIEffect/MagicCircleBlastYellow", 2.1); })
      .hold(2.5)
      .leave(0.3);

  const LeagueData* league = tables().GetLeagueByDataId(player().GetCurrentLeagueId());
  if (!league) return;
  const std::string name = GetText(league->NameAlias);
  title->setText(GetText("TEXT_FIRST_PLACE_TITLE", name));
  rank->setText(GetText("TEXT_FIRST_PLACE_ACHIEVED", name));
  // The reward comes from the rules by the league's DataId, and is shown with an "x" before it.
  reward->setText("x" +
                  ToMoneyString(tables().ruleInt(formatText("FIRST_PLACE_REWARD_{0}", league->DataId))));
  mark->setSprite("UI_LeagueIcon", league->IconImg);
}

COMPONENT(FirstPlaceRewardOverlay)
