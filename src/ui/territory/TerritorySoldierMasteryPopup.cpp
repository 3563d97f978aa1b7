// The bonuses for the sum of all soldiers' levels.
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "engine/widgets/Label.h"
#include "player/PlayerAccess.h"
#include "ui/shared/AbilityText.h"

namespace {

constexpr uint32 lockedColor = 0x808080, levelColor = 0xEEFF10, bonusColor = 0xFFFFFF;

// A NONE bonus puts the row's own name before its value, as in "Name 5%". The other types leave
// the wording to abilityText: SUM gets a "+" and no percent sign, and the rest get a percent sign
// and no "+".
std::string bonusText(const TerritorySoldierMasteryData& row) {
  using enum AbilityFormat::Percent;
  const AbilityInfo& bonus = row.AbilityInfo;
  if (bonus.FormulaType == AbilityFormulaType::NONE)
    return formatText("{0} {1}%", GetText(row.NameAlias), bonus.Value);
  const bool flat = bonus.FormulaType == AbilityFormulaType::SUM;
  return abilityText(bonus, {.sign = flat ? "+" : "", .percent = flat ? Never : Always});
}

class TerritorySoldierMasteryPopup : public StackPopup {
  ROW(ItemWiget, (Label, levelSum, "Level"), (Label, ability, "Ability"), (Node, lockIcon, "Lock"),
      (Node, reached))
  ROWS((ItemWiget, itemList))
  PARTS((Label, totalLevel))

  void redraw() override {
    const int32 sum = player().GetTerritorySoldierLevelSum();
    totalLevel->setText(GetText("TEXT_SODLIER_TOTAL_LEVEL", sum));
    itemList.fill(tables().GetTerritorySoldierMasteryDatas(),
                  [sum](ItemWiget& line, const TerritorySoldierMasteryData& row) {
                    // A row is reached when the sum equals its LevelSum: with LevelSum 100, a sum
                    // of 99 is locked and 100 is not.
                    const bool locked = sum < row.LevelSum;
                    line.levelSum->setText(numberText(row.LevelSum));
                    // Colours, lock and mark are written for both states, so a row that was locked
                    // at the last redraw changes over completely when the sum has grown.
                    line.levelSum->color = Color::rgb(locked ? lockedColor : levelColor);
                    line.ability->setText(bonusText(row));
                    line.ability->color = Color::rgb(locked ? lockedColor : bonusColor);
                    line.lockIcon->setActive(locked);
                    line.reached->setActive(!locked);
                  });
  }
};

COMPONENT(TerritorySoldierMasteryPopup)

}  // namespace
