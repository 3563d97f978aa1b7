// A bar for each stat that titles raise: how much the player has earned of what all titles give together.
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "player/quests/TitleShare.h"
#include "ui/hero/CharacterTitleAbilityDetailPopup.h"
#include "ui/hero/StatRow.h"
#include "ui/hero/TitleTexts.h"

namespace {

struct Bar {
  AbilityFormulaType formula;
  AbilityType ability;
  TitleShare share;
};

std::vector<Bar> bars() {
  using enum AbilityType;
  using Formula = AbilityFormulaType;
  const std::pair<Formula, std::vector<AbilityType>> order[] = {
      {Formula::SUM,
       {DAMAGE, HP, CRITICAL_DAMAGE, CRITICAL_PROB, DEFENSE, PENETRATION, SKILL_DAMAGE, SKILL_DEFENSE,
        SKILL_PENETRATION, CRITICAL_RESIST}},
      {Formula::AMPLIFIER, {DAMAGE, HP, CRITICAL_DAMAGE, SKILL_DAMAGE, GOLD, EXP}},
      {Formula::AMPLIFIER_2, {DAMAGE, HP, CRITICAL_DAMAGE, SKILL_DAMAGE}},
      {Formula::AMPLIFIER_3, {DAMAGE, HP, CRITICAL_DAMAGE, SKILL_DAMAGE}},
  };
  std::vector<Bar> bars;
  for (const auto& [formula, abilities] : order)
    for (AbilityType ability : abilities) bars.push_back({formula, ability, titleShare(formula, ability)});
  return bars;
}

class CharacterTitleProgressFrame : public View {
  ROW(Item, (Button, detail, ""), (Image, icon, "Icon"), (Label, name, "Name"), (Slider, slider, "Slider"),
      (Label, value, "Slider/Text"))
  ROWS((Item, barList))

  void redraw() override {
    barList.fill(bars(), [](Item& row, const Bar& bar) {
      const auto earned = static_cast<double>(bar.share.earned), total = static_cast<double>(bar.share.total);
      showAbilityIcon(*row.icon, bar.ability);
      row.name->setText(GetAbilityText(bar.ability, bar.formula));
      row.slider->setValue(total < 1 ? 0 : static_cast<float>(earned / total));
      row.value->setText(titleValueText(bar.formula, bar.ability, earned) + " / " +
                         titleValueText(bar.formula, bar.ability, total));
      row.detail->clicked = [formula = bar.formula, ability = bar.ability] {
        CharacterTitleAbilityDetailPopup::Show(formula, ability);
      };
    });
  }
};

}  // namespace

COMPONENT(CharacterTitleProgressFrame)
