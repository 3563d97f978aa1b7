// Magma: six advanced elixirs around a heart. The chosen one is levelled up with flame orbs.
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/GrowthPanel.h"
#include "ui/shared/LevelRow.h"

namespace {

using enum AbilityType;

constexpr AbilityType entries[] = {HP, DAMAGE, CRITICAL_DAMAGE, SKILL_DAMAGE, DEFENSE, PENETRATION};

const ElixirInfoData* elixirOf(AbilityType ability) {
  return tables().GetElixirInfoData(ElixirType::ADVANCED, CreatureType::KNIGHT, ability);
}

std::string valueText(const ElixirInfoData& elixir, double value, std::string_view sign,
                      std::optional<double> next = {}) {
  const char* step =
      value == 0 ? " {0}\n<color=#7dffa0>→ {1}</color>" : " {0}\n<color=#7dffa0>→  {1}</color>";
  return abilityText({elixir.AbilityType, elixir.FormulaType, value},
                     {.line = "{1}", .sign = sign, .percent = AbilityFormat::Percent::Always, .step = step},
                     next);
}

class UIGrowthElixir2 : public GrowthPanel {
  ROW(ItemWiget, (Button, button, ""), (Image, icon), (Label, name), (Label, value), (Node, Selected))
  ROWS((ItemWiget, itemList))
  PARTS((Label, detailLevel), (Label, detailName), (Label, detailValue), (Image, detailIcon),
        (Node, heartImg), (LevelButton, actionBtn))

  AbilityType current_ = DAMAGE;

  void created() override {
    describe({.opensAt = "CONTENTS_LIMIT_FOR_ELIXIR_2", .paysWith = groceries("ITEM_FLAME_ORB", 0)});
    actionBtn->onHold(
        [this](int count) {
          player().LevelUpElixir(ElixirType::ADVANCED, CreatureType::KNIGHT, current_, count);
        },
        *heartImg, "UIEffect/MagicEnchantRed", 2);
  }

  void updateItemList() override {
    itemList.fill(entries, [this](ItemWiget& row, AbilityType ability) {
      if (const ElixirInfoData* elixir = elixirOf(ability)) show(row, *elixir);
    });
    if (const ElixirInfoData* elixir = elixirOf(current_)) showDetail(*elixir);
  }

  void show(ItemWiget& row, const ElixirInfoData& elixir) {
    const LevelStep step = elixirStep(elixir);
    row.Selected->setActive(elixir.AbilityType == current_);
    row.icon->setSprite("UI_HeartOfMagma", elixir.IconImg);
    row.name->setText(formatText("<size=23>[Lv.{0}]</size>\n{1}", step.level,
                                 GetAbilityText(elixir.AbilityType, elixir.FormulaType)));
    row.value->setText(valueText(elixir, step.value, ""));
    row.button->clicked = [this, ability = elixir.AbilityType] {
      current_ = ability;
      dirty();
    };
  }

  void showDetail(const ElixirInfoData& elixir) {
    const LevelStep step = elixirStep(elixir);
    detailIcon->setSprite("UI_HeartOfMagma", elixir.IconImg);
    detailLevel->setText(formatText("Lv. {0}", step.level));
    detailName->setText(GetAbilityText(elixir.AbilityType, elixir.FormulaType));
    detailValue->setText(valueText(elixir, step.value, "+ ", step.next));
    actionBtn->show(step);
  }
};

}  // namespace

COMPONENT(UIGrowthElixir2)
