// Elixirs, which cost diamonds.
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/GrowthPanel.h"
#include "ui/shared/LevelRow.h"

namespace {

class UIGrowthElixir : public GrowthPanel {
  ROWS((LevelRow, itemList))

  void created() override { describe({.opensAt = "CONTENTS_LIMIT_FOR_ELIXIR", .paysWith = diamonds(0)}); }

  void updateItemList() override { itemList.fill(tables().GetElixirInfoDatas(ElixirType::NORMAL), show); }

  static void show(LevelRow& row, const ElixirInfoData& elixir) {
    const LevelStep step = elixirStep(elixir);
    row.icon->setSprite("UI_Potion", elixir.IconImg);
    row.show(step,
             {.title = GetText("TEXT_ELIXIR_NAME", step.level, GetText(elixir.NameAlias)),
              .ability = abilityText({elixir.AbilityType, elixir.FormulaType, step.value}, {}, step.next)});
    row.onHold([creature = elixir.CreatureType, ability = elixir.AbilityType](
                   int count) { player().LevelUpElixir(ElixirType::NORMAL, creature, ability, count); },
               "UIEffect/MagicEnchantGreen");
  }
};

}  // namespace

COMPONENT(UIGrowthElixir)
