/*
 * Fills three banners with their texts and icons and starts the motion that shows and removes each
 * of them. The league banner reads the player's current league, the promotion banner reads the
 * stage of the battle, and the jackpot banner gets its values from the caller.
 */
#include "ui/fight/Celebrations.h"

#include "app/Items.h"
#include "app/SoundManager.h"
#include "base/NumberText.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "player/Rules.h"
#include "widgets/ItemSlot.h"

void FirstPlaceRewardOverlay::SetData() {
  // The fanfare sounds after 1.12 seconds, when the banner is at its largest, and the effect
  // follows 0.12 seconds later at normal size. Starting before the lookup below lets the banner
  // leave even if no league is found.
  motion_.restart(node(), 1)
      .hold(1)
      .scale(1.3f, 0.12)
      .call([] { SoundManager::Instance->PlaySFX("SOUND_SFX_FANFARE"); })
      .scale(1, 0.12)
      .call([this] { CreateEffectFromObjectPool(title->node(), "UIEffect/MagicCircleBlastYellow", 2.1); })
      .hold(2.5)
      .leave(0.3);

  const LeagueData* league = tables().GetLeagueByDataId(player().GetCurrentLeagueId());
  if (!league) return;
  const std::string name = GetText(league->NameAlias);
  title->setText(GetText("TEXT_FIRST_PLACE_TITLE", name));
  rank->setText(GetText("TEXT_FIRST_PLACE_ACHIEVED", name));
  // The amount is a rule named after the league: DataId 7 reads FIRST_PLACE_REWARD_7.
  reward->setText("x" +
                  ToMoneyString(tables().ruleInt(formatText("FIRST_PLACE_REWARD_{0}", league->DataId))));
  mark->setSprite("UI_LeagueIcon", league->IconImg);
}

void PromotionCelebration::SetData() {
  const int32 stage = Battle::Instance->StageNo;
  // The stage tells which challenge was won: if it belongs to no dimension, it is looked up as a
  // military rank.
  if (const DimensionPlunderData* dimension = tables().GetDimensionPlunderDataByBattleId(stage)) {
    title->setText(GetText("TEXT_PLUNDER_SUCCESS"));
    rank->setText(GetText(dimension->NameAlias));
    ability->setText(GetText("TEXT_DIMENSION_WON"));
    mark->setSprite("UI_DimensionPlunder", dimension->IconImg);
  } else {
    const MilitaryRankData* won = tables().GetMilitaryRankByBattleId(stage);
    // The rank is presented through the first boss in its list, which supplies the name and the
    // icon.
    const CreatureData* champion =
        won && !won->BossList.empty() ? tables().GetCreature(won->BossList[0]) : nullptr;
    if (!champion) return;
    title->setText(GetText("TEXT_PROMOTION_WON"));
    rank->setText(GetText(champion->NameAlias));
    ability->setText(
        formatText("{0} +{1}%", GetAbilityText(won->AbilityType, won->FormulaType), won->AbilityValue));
    // The champion's LeftHand serves as the name of the sprite.
    mark->setSprite("UI_PromotionClass", champion->LeftHand);
  }
  motion_.restart(node(), 1).hold(1).pop(1.3f, 0.12).hold(2.5).leave(0.3);
}

void JackpotResultPopup::SetData(int32 ratio, int64 rewardValue) {
  constexpr double dismissDelay = 2.3, popInSeconds = 0.2;
  ratioDesc->setText(GetText("TEXT_EVENT_JACKPOT_WINNER", ratio));
  rewardText->setText(ToMoneyString(rewardValue));
  // The delay of 2.3 seconds includes the 0.2 set aside for popping in, so the hold lasts 2.1.
  // leave(0) then adds no time.
  motion_.restart(node(), 0).popIn().hold(dismissDelay - popInSeconds).leave(0);
}

COMPONENT(FirstPlaceRewardOverlay)
COMPONENT(PromotionCelebration)
COMPONENT(JackpotResultPopup)
