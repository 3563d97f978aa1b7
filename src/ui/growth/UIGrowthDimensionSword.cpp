// The swords of the four elements. An element unlocks at the stage of its first sword.
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/GrowthPanel.h"
#include "ui/shared/LevelRow.h"
#include "ui/shared/OpenCondition.h"
#include "widgets/TabStrip.h"

namespace {

DimensionSwordType typeOf(int tab) { return static_cast<DimensionSwordType>(tab + 1); }
const DimensionSwordInfoData* firstSwordOf(int tab) {
  return tables().GetDimensionSwordInfoData(typeOf(tab), 1);
}

class UIGrowthDimensionSword : public GrowthPanel {
  ROWS((LevelRow, itemList))
  PARTS((TabStrip, menuList))

  void created() override {
    describe({.opensAt = "CONTENTS_LIMIT_FOR_DIMENSION_SWORD"});
    menuList->mayChoose = [](int tab) {
      return firstSwordOf(tab) && stageAdmitsOrToast(firstSwordOf(tab)->OpenStageNo);
    };
    menuList->chosen = [this](int) { dirty(); };
  }

  void updateItemList() override {
    for (int tab = 0; tab < std::ssize(menuList->tabs); ++tab)
      menuList->setLocked(tab, !firstSwordOf(tab) || account().MaxStageNo < firstSwordOf(tab)->OpenStageNo);
    itemList.fill(tables().GetDimensionSwordInfoDatas(typeOf(menuList->current())),
                  [this](LevelRow& row, const DimensionSwordInfoData& sword) { show(row, sword); });
  }

  void show(LevelRow& row, const DimensionSwordInfoData& sword) {
    const LevelStep step = swordStep(sword);
    const std::string line =
        "<color=#aeb8e8>" + GetText("TEXT_EQUIPMENT_ENHANCEMENT_HOLDING_EFFECT") + "</color>  {0} {1}";
    setPaysWith(step.price);
    row.icon->setSprite("UI_DimensionSword", sword.IconImg);
    row.show(
        step,
        {.title = GetText(sword.NameAlias),
         .ability = abilityText({sword.AbilityType, AbilityFormulaType::SUM, step.value}, {.line = line}),
         .level = formatText("Lv.{0}", step.level)},
        LevelButton::WhenPoor::Tell);
    row.onHold(
        [type = sword.Type, id = sword.Id](int count) { player().LevelUpDimensionSword(type, id, count); },
        "UIEffect/MagicEnchantBlue");
  }
};

}  // namespace

COMPONENT(UIGrowthDimensionSword)
