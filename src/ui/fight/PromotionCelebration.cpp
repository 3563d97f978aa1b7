#include "ui/fight/PromotionCelebration.h"

#include "app/Items.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"

void PromotionCelebration::SetData() {
  const int32 stage = Battle::Instance->StageNo;
  if (const DimensionPlunderData* dimension = tables().GetDimensionPlunderDataByBattleId(stage)) {
    title->setText(GetText("TEXT_PLUNDER_SUCCESS"));
    rank->setText(GetText(dimension->NameAlias));
    ability->setText(GetText("TEXT_DIMENSION_WON"));
    mark->setSprite("UI_DimensionPlunder", dimension->IconImg);
  } else {
    const MilitaryRankData* won = tables().GetMilitaryRankByBattleId(stage);
    const CreatureData* champion =
        won && !won->BossList.empty() ? tables().GetCreature(won->BossList[0]) : nullptr;
    if (!champion) return;
    title->setText(GetText("TEXT_PROMOTION_WON"));
    rank->setText(GetText(champion->NameAlias));
    ability->setText(
        formatText("{0} +{1}%", GetAbilityText(won->AbilityType, won->FormulaType), won->AbilityValue));
    mark->setSprite("UI_PromotionClass", champion->LeftHand);
  }
  motion_.restart(node(), 1).hold(1).pop(1.3f, 0.12).hold(2.5).leave(0.3);
}

COMPONENT(PromotionCelebration)
